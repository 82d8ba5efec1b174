namespace Client.Data;

/// <summary>What a step of a lesson can wait for.</summary>
public enum GuideTriggerType
{
    None = 0,

    /// <summary>The drama itself begins.</summary>
    DramaStart = 1,

    /// <summary>The player has come to a place; its number is the parameter "posId".</summary>
    PosTrigger = 2,

    /// <summary>Anybody has got a weapon.</summary>
    PickWeapon = 3,
    PlayerCreate = 4,
    NpcAllDead = 5,
    ThrowWeapon = 6,
    UseShield = 7,
    MapCreate = 8,
}

/// <summary>What a step of a lesson can do. A guide is a hint on the screen that points to a control.</summary>
public enum GuideActionType
{
    None = 0,
    TriggerDrama = 1,
    ShowMoveGuide = 2,
    HideMoveGuide = 3,
    ShowGuideTip = 4,
    HideGuideTip = 5,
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
    ResetEdge = 34,
    CreateNPC = 35,
    RemoveNpc = 36,
    ShowFireGuide2 = 37,
    HideFireGuide2 = 38,
    ShowEffectKill = 39,
    ShowEffectSuccess = 40,
    ShowEffectComplete = 41,
    FitEdgePos = 42,
    ForceStay = 43,
    RemoveForceStay = 44,
}

/// <summary>A lesson, or a part of one: steps that follow each other. A record is numbered; the first is number 1.</summary>
public sealed class GuideDrama : ConfigBase
{
    /// <summary>A note for authors.</summary>
    public string intro = "";
    public List<GuideStep> GuideSteps = [];
}

/// <summary>Waits for something, then does something.</summary>
[Serializable]
public sealed class GuideStep
{
    public GuideTriggerType triggerType;

    /// <summary>All must hold.</summary>
    public List<GuideTriggerCondition> triggerConditions = [];
    public List<GuideAction> actionList = [];

    /// <summary>What is counted in the statistics when the step is done, and when the player dies in it; empty for nothing.</summary>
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

    /// <summary>The number of the tip, the point, the edge, the characters or the drama that it is about.</summary>
    public int targetId = -1;

    /// <summary>Seconds; at once unless it is above 0.</summary>
    public float delay = -1;
}
