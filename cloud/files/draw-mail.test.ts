/*
 * Feeds a handwritten mail and a bare one to drawMail as bytes and checks what the resulting page
 * shows and what it leaves out.
 */
import { expect, it } from 'vitest';
import { drawMail } from './draw-mail.ts';

/**
 * The inner boundary b10 begins with the outer one, b1, so splitting at "--b1" alone would cut the
 * inner parts as well.
 */
const mail = `From: =?iso-8859-1?Q?J=F6rg_Farrow?= <joerg@skerry.example>
Subject: =?UTF-8?B?QmVsZWdlIGbDvHI=?=
 =?UTF-8?Q?_Mai?=
Content-Type: multipart/mixed; boundary="b1"

--b1
Content-Type: multipart/alternative; boundary=b10

--b10
Content-Type: text/plain

Only for old programs
--b10
Content-Type: text/html; charset=windows-1252
Content-Transfer-Encoding: quoted-printable

<p>Sum: <b>1.200,50 =80</b>, as=
 agreed</p><img src=3D"cid:plan@1">
--b10
Content-Type: text/calendar

BEGIN:VCALENDAR
--b10--
--b1
Content-Type: image/png; name="plan.png"
Content-ID: <plan@1>
Content-Transfer-Encoding: base64

AAEC
--b1
Content-Type: application/pdf
Content-Disposition: attachment;
 filename*0*=utf-8''R%C3%A9sum%C3%A9;
 filename*1=" <1>.pdf"
Content-Transfer-Encoding: base64

JVBERi0xLjM=
--b1
Content-Type: message/rfc822

Subject: Passed on

--b1--
`;

it.each(['\n', '\r\n'])('writes out what a mail says, with lines that end in %j', (lineEnd) => {
  const page = drawMail(Buffer.from(mail.replaceAll('\n', lineEnd), 'latin1'));
  expect(page).toContain('<h1>Belege für Mai</h1>');
  expect(page).toContain('Jörg Farrow &#60;joerg@skerry.example&#62;');
  expect(page).toContain('Résumé &#60;1&#62;.pdf');
  expect(page).toContain('Passed on');
  // In windows-1252, byte 80 is the euro sign. The "=" at the end of the line joins "as" and "
  // agreed".
  expect(page).toContain('<p>Sum: <b>1.200,50 €</b>, as agreed</p>');
  expect(page).toContain('<img src="data:image/png;base64,AAEC">');
  // The name of the picture isn't listed because the text shows it through its cid link.
  expect(page).not.toMatch(/old programs|VCALENDAR|JVBERi|plan.png/);
});

it('reads mails that don’t say how they are written', () => {
  expect(drawMail(Buffer.from('Subject: Tür\n\nSchöne Grüße', 'latin1'))).toMatch(
    /Tür.*Schöne Grüße/s,
  );
});
