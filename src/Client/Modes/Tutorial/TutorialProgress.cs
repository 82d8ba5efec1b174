using Client.Data;

namespace Client.Modes;

/// <summary>The player's progress in a drama: the tutorial, or a part of it.</summary>
internal sealed class TutorialProgress(GuideDrama drama)
{
    private int _current;

    public GuideDrama Drama => drama;

    /// <summary>Whether the last step is done.</summary>
    public bool HasFinish { get; private set; }

    /// <summary>The step that waits for its event; null if there is none.</summary>
    public GuideStep? CurStep => !HasFinish && _current < drama.GuideSteps.Count ? drama.GuideSteps[_current] : null;

    /// <summary>Only the step that waits can be triggered. Its actions run before the next one waits.</summary>
    public void TryTrigger(GuideTriggerType type, IReadOnlyDictionary<string, string>? parameters, Action<GuideAction> run)
    {
        if (CurStep is { } step)
        {
            if (!Matches(step, type, parameters))
            {
                return;
            }
            GuideMgr.Report(step.reportFinishEvent);
            step.actionList.ForEach(run);
            _current++;
        }
        HasFinish = _current >= drama.GuideSteps.Count;
    }

    public void ReportDeath() => GuideMgr.Report(CurStep?.reportDieEvent ?? "");

    private static bool Matches(GuideStep step, GuideTriggerType type, IReadOnlyDictionary<string, string>? parameters) =>
        step.triggerType == type
        && step.triggerConditions.TrueForAll(condition => parameters?.GetValueOrDefault(condition.key) == condition.value);
}
