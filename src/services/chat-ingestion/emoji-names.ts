/** Emoji by the names that people type between colons; several names may stand for one. */
const rows = `
  😀 grinning
  😃 smiley
  😄 smile
  😁 grin
  😆 laughing satisfied
  😅 sweat_smile
  😂 joy
  🤣 rolling_on_the_floor_laughing rofl
  🙂 slightly_smiling_face
  🙃 upside_down_face
  😉 wink
  😊 blush
  😇 innocent
  🥰 smiling_face_with_3_hearts
  😍 heart_eyes
  🤩 star-struck
  😘 kissing_heart
  😋 yum
  😜 stuck_out_tongue_winking_eye
  🤪 zany_face
  🤗 hugging_face hugs
  🤔 thinking_face thinking
  🤨 face_with_raised_eyebrow
  😐 neutral_face
  😏 smirk
  🙄 face_with_rolling_eyes roll_eyes
  😬 grimacing
  😌 relieved
  😴 sleeping
  😷 mask
  🤒 face_with_thermometer
  🤯 exploding_head
  🥳 partying_face
  😎 sunglasses
  🤓 nerd_face
  😕 confused
  😟 worried
  😮 open_mouth
  😳 flushed
  🥺 pleading_face
  😢 cry
  😭 sob
  😱 scream
  😞 disappointed
  😓 sweat
  😩 weary
  😤 triumph
  😡 rage
  😠 angry
  🤬 face_with_symbols_on_mouth
  💀 skull
  💩 hankey poop
  👻 ghost
  🤖 robot_face robot
  👋 wave
  ✋ hand raised_hand
  👌 ok_hand
  ✌️ v
  🤞 crossed_fingers
  👈 point_left
  👉 point_right
  👆 point_up_2
  👇 point_down
  👍 +1 thumbsup
  👎 -1 thumbsdown
  ✊ fist
  👊 facepunch punch
  👏 clap
  🙌 raised_hands
  🤝 handshake
  🙏 pray
  💪 muscle
  👀 eyes
  🧠 brain
  🙋 raising_hand
  🙇 bow
  🤦 face_palm facepalm
  🤷 shrug
  👨‍💻 male-technologist
  👩‍💻 female-technologist
  ❤️ heart
  🧡 orange_heart
  💛 yellow_heart
  💚 green_heart
  💙 blue_heart
  💜 purple_heart
  💔 broken_heart
  💯 100
  💥 boom collision
  💡 bulb
  💬 speech_balloon
  🔥 fire
  ✨ sparkles
  ⭐ star
  🌟 star2
  ⚡ zap
  ☀️ sunny
  🌧️ rain_cloud
  ❄️ snowflake
  🌈 rainbow
  🌊 ocean
  🌍 earth_africa
  🌎 earth_americas
  🌳 deciduous_tree
  🌱 seedling
  🌸 cherry_blossom
  🐛 bug
  🐶 dog
  🐱 cat
  🦄 unicorn_face unicorn
  🍕 pizza
  🍔 hamburger
  🍎 apple
  🍪 cookie
  🎂 birthday
  🍰 cake
  ☕ coffee
  🍵 tea
  🍺 beer
  🍻 beers
  🍷 wine_glass
  🥂 clinking_glasses
  🎉 tada
  🎊 confetti_ball
  🎁 gift
  🎈 balloon
  🏆 trophy
  🥇 first_place_medal
  🎯 dart
  ⚽ soccer
  🎵 musical_note
  🚀 rocket
  ✈️ airplane
  🚗 car red_car
  🚢 ship
  🏠 house
  🏢 office
  ⏰ alarm_clock
  ⏳ hourglass_flowing_sand
  📅 date
  📆 calendar
  📈 chart_with_upwards_trend
  📉 chart_with_downwards_trend
  📊 bar_chart
  📌 pushpin
  📎 paperclip
  📝 memo pencil
  📄 page_facing_up
  📁 file_folder
  📚 books
  📧 email e-mail
  📦 package
  📣 mega
  📢 loudspeaker
  🔔 bell
  🔒 lock
  🔑 key
  🔗 link
  🔍 mag
  🔧 wrench
  🔨 hammer
  ⚙️ gear
  💻 computer
  📱 iphone
  📷 camera
  💰 moneybag
  💸 money_with_wings
  ✅ white_check_mark
  ✔️ heavy_check_mark
  ☑️ ballot_box_with_check
  ❌ x
  ⚠️ warning
  🚨 rotating_light
  🛑 octagonal_sign
  🚫 no_entry_sign
  ⛔ no_entry
  ❓ question
  ❗ exclamation heavy_exclamation_mark
  ➕ heavy_plus_sign
  ➡️ arrow_right
  ⬅️ arrow_left
  ⬆️ arrow_up
  ⬇️ arrow_down
  🔴 red_circle
  🟠 large_orange_circle
  🟡 large_yellow_circle
  🟢 large_green_circle
  🔵 large_blue_circle
  ⚪ white_circle
  ⚫ black_circle
  🚧 construction
  🏁 checkered_flag
`;

export const emojiByName: ReadonlyMap<string, string> = new Map(
  rows
    .trim()
    .split('\n')
    .flatMap((row) => {
      const [emoji = '', ...names] = row.trim().split(' ');
      return names.map((name) => [name, emoji] as const);
    }),
);
