/*
 * Drives animators from a list of timed steps. The base class hands over the index that the host's
 * command carries; the step's changes are then applied together, and its time tells the base class
 * how long to wait before the host sends the next index.
 */
namespace Client.MapObjects;

/// <summary>Sets parameters of animators, step by step.</summary>
public sealed class MapObjectPlayAnimator : StepSequence
{
    public ObjectPlayAnimatorData_1[] mObjectPlayAnimatorData_1s = [];

    public enum AnimatorParameterValueType
    {
        /// <summary>
        /// Unity serializes enums as numbers, so a new order would change the meaning of stored
        /// steps.
        /// </summary>
        Bool,
        Float,
        Int,
        Trigger,
    }

    /// <summary>One step.</summary>
    [Serializable]
    public sealed class ObjectPlayAnimatorData_1
    {
        public ObjectPlayAnimatorData_0[] mObjectPlayAnimatorData_0s = [];

        /// <summary>Seconds until the next step.</summary>
        public float time;
    }

    /// <summary>A parameter that a step sets on some animators.</summary>
    [Serializable]
    public sealed class ObjectPlayAnimatorData_0
    {
        public Animator?[] mAnimators = [];
        public string parameterName = "";
        public AnimatorParameterValueType eAnimatorParameterValueType = AnimatorParameterValueType.Trigger;
        public bool parameterValueBool;
        public int parameterValueInt;
        public float parameterValueFloat;
    }

    /// <summary>
    /// With no steps this is 0, so even index 0 is out of range and the base class ends the run.
    /// </summary>
    protected override int StepCount => mObjectPlayAnimatorData_1s.Length;

    /// <summary>
    /// Unity can't start coroutines on an inactive object; a command that arrives then only stores
    /// its index.
    /// </summary>
    protected override bool CanRunStep => isActiveAndEnabled;

    protected override float ExecuteStep(int index)
    {
        var step = mObjectPlayAnimatorData_1s[index];
        foreach (var change in step.mObjectPlayAnimatorData_0s)
        {
            foreach (var animator in change.mAnimators)
            {
                // Skips empty slots and destroyed animators. activeSelf ignores inactive parents.
                if (animator != null && animator.gameObject.activeSelf)
                {
                    Apply(change, animator);
                }
            }
        }
        // At 0.01 seconds or less, the base class waits one frame instead.
        return step.time;
    }

    private static void Apply(ObjectPlayAnimatorData_0 change, Animator animator)
    {
        // Only the value field that matches the type is read; a trigger needs none.
        switch (change.eAnimatorParameterValueType)
        {
            case AnimatorParameterValueType.Bool:
                animator.SetBool(change.parameterName, change.parameterValueBool);
                break;
            case AnimatorParameterValueType.Float:
                animator.SetFloat(change.parameterName, change.parameterValueFloat);
                break;
            case AnimatorParameterValueType.Int:
                animator.SetInteger(change.parameterName, change.parameterValueInt);
                break;
            case AnimatorParameterValueType.Trigger:
                animator.SetTrigger(change.parameterName);
                break;
        }
    }
}
