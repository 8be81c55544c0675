/*
 * Reads and stores a user's answers to the profiling questions. Two thin hooks fit the shared one
 * to their question: several values for the kind of work, a single one for the company size. The
 * shared hook keeps the answers in the query cache under the question's id, so components asking
 * the same question share them, and a successful submission updates them all.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import { COMPANY_SIZE_V1, KIND_OF_WORK_V1, type ProfilingQuestion } from './profiling-questions.ts';

/** What the user does; empty until they have said it. */
export function useProfilingKindOfWork(): {
  role: readonly string[];
  submitKindOfWork: (values: readonly string[]) => Promise<void>;
  loading: boolean;
} {
  const { answers, submit, isLoading } = useProfilingAnswers(KIND_OF_WORK_V1);
  return { role: answers, submitKindOfWork: submit, loading: isLoading };
}

export function useProfilingCompanySize(): {
  companySize: string | undefined;
  submitCompanySize: (value: string) => Promise<void>;
} {
  const { answers, submit } = useProfilingAnswers(COMPANY_SIZE_V1);
  // The shared hook works with lists, so the single value is wrapped on the way in and the first
  // one is taken on the way out.
  return { companySize: answers[0], submitCompanySize: (value) => submit([value]) };
}

/**
 * One array for all renders without data. A new one each time would look like a change to effects
 * and memos that depend on the answers.
 */
const none: readonly string[] = [];

function useProfilingAnswers({ questionId, isTeamBased }: ProfilingQuestion) {
  const client = useQueryClient();
  const queryKey = ['profiling', questionId];
  const { data: answers = none, isPending } = useQuery({
    queryKey,
    async queryFn() {
      const questions = [{ survey_question_id: questionId }];
      const given = await getp('onboarding-surveys').getOnboardingSurveyResponse(
        questionId,
        questions,
        isTeamBased,
      );
      // No response counts as no answers. A query function must not give undefined, which React
      // Query treats as a failure.
      return given?.map(({ surveyAnswer }) => surveyAnswer) ?? [];
    },
  });
  /** Fails when the cloud has not taken them. */
  const submit = async (values: readonly string[]) => {
    const given = values.map((surveyAnswer) => ({ surveyQuestionId: questionId, surveyAnswer }));
    const isStored = await getp('onboarding-surveys').submitOnboardingSurvey(
      questionId,
      given,
      isTeamBased,
    );
    if (!isStored) throw new Error(`The answers to ${questionId} could not be stored`);
    // Comes after the check, so a refused submission leaves the cached answers as they were.
    client.setQueryData(queryKey, values);
  };
  return { answers, submit, isLoading: isPending };
}
