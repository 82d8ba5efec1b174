namespace Client.Data;

/// <summary>The triggers that a step of the tutorial can wait for.</summary>
public enum GuideTriggerType
{
    None = 0,

    /// <summary>The drama itself starts.</summary>
    DramaStart = 1,

    /// <summary>The player has reached a marked point; its number is the parameter "posId".</summary>
    PosTrigger = 2,

    /// <summary>Any fighter has picked up a weapon.</summary>
    PickWeapon = 3,
    PlayerCreate = 4,
    NpcAllDead = 5,
    ThrowWeapon = 6,
    UseShield = 7,
    MapCreate = 8,
}

/// <summary>
/// The actions of a step of the tutorial. A guide is a hint on the screen that points to a control, an edge is an end of the tutorial's area, a spawn point
/// creates weapons, and the hook is a check mark above the player's head.
/// </summary>
public enum GuideActionType
{
    None = 0,
    TriggerDrama = 1,
    ShowMoveGuide = 2,
    HideMoveGuide = 3,
    ShowGuideTip = 4,
    HideGuideTip = 5,

    /// <summary>Has no effect, like <see cref="HideEdge"/>.</summary>
    ShowEdge = 6,
    HideEdge = 7,
    ShowJumpGuide = 8,
    HideJumpGuide = 9,
    ShowJoyStick = 10,
    HideJoyStick = 11,
    ShowFireJoyStick = 12,
    HideFireJoyStick = 13,
    ShowJumpBtn = 14,
    HideJumpBtn = 15,
    ShowThrowJoyStick = 16,
    HideThrowJoyStick = 17,
    ShowBlockJoyStick = 18,
    HideBlockJoyStick = 19,

    /// <summary>Makes the player's fighter walk to the right, by moving the on-screen stick.</summary>
    GoRight = 20,
    StopGoRight = 21,
    ShowCompleteHook = 22,
    ShowFireGuide = 23,
    HideFireGuide = 24,
    ShowBlockGuide = 25,
    HideBlockGuide = 26,
    ShowThrowGuide = 27,
    HideThrowGuide = 28,
    EnableSpawnPoint = 29,
    DisableSpawnPoint = 30,
    DisableFollowCamera = 31,
    EnableFollowCamera = 32,
    EnableEdge = 33,

    /// <summary>Disables an edge.</summary>
    ResetEdge = 34,
    CreateNPC = 35,
    RemoveNpc = 36,
    ShowFireGuide2 = 37,
    HideFireGuide2 = 38,
    ShowEffectKill = 39,
    ShowEffectSuccess = 40,
    ShowEffectComplete = 41,

    /// <summary>Moves an edge just outside of what the camera shows.</summary>
    FitEdgePos = 42,

    /// <summary>Holds the player in place.</summary>
    ForceStay = 43,
    RemoveForceStay = 44,
}

/// <summary>The tutorial, or a part of it: steps that follow each other. Dramas are numbered from 1.</summary>
public sealed class GuideDrama : ConfigBase
{
    /// <summary>A note for authors.</summary>
    public string intro = "";
    public List<GuideStep> GuideSteps = [];
}

/// <summary>Waits for a trigger, then runs actions.</summary>
[Serializable]
public sealed class GuideStep
{
    public GuideTriggerType triggerType;

    /// <summary>All must hold.</summary>
    public List<GuideTriggerCondition> triggerConditions = [];
    public List<GuideAction> actionList = [];

    /// <summary>The events for the statistics when the step is done, and when the player dies in it; empty for none.</summary>
    public string reportFinishEvent = "";
    public string reportDieEvent = "";
}

/// <summary>A parameter of the trigger must have this value.</summary>
[Serializable]
public sealed class GuideTriggerCondition
{
    public string key = "";
    public string value = "";
}

[Serializable]
public sealed class GuideAction
{
    public GuideActionType actionType;

    /// <summary>The number of the tip, point, edge, group of characters or drama that the action applies to.</summary>
    public int targetId = -1;

    /// <summary>Seconds; at once unless it is above 0.</summary>
    public float delay = -1;
}
