using Client.Data;

namespace Client.Modes;

/// <content>Where the tutorial leads the player. Its parts are called dramas.</content>
public sealed partial class GuideMgr
{
    /// <summary>The goal of the current step; null if the step can be done anywhere, or its goal isn't there yet.</summary>
    public Transform? FindGoal() => _progress.Find(static progress => progress.CurStep is not null)?.CurStep is { } step ? GetGoal(step) : null;

    private Transform? GetGoal(GuideStep step) => step.triggerType switch
    {
        GuideTriggerType.PosTrigger => Array.Find(FindObjectsOfType<GuidePosTrigger>(),
            point => step.triggerConditions.Exists(condition => condition.value == $"{point.posId}"))?.transform,
        // Tips are signs in the level, such as "Take it!" where weapons appear.
        GuideTriggerType.PickWeapon => GuideTip.Current?.transform,
        GuideTriggerType.NpcAllDead or GuideTriggerType.ThrowWeapon => GuideTip.Current?.transform ?? npcMgr.FindLiving(),
        _ => null,
    };
}
