namespace Client.Data;

/// <summary>The states of characters in the tutorial.</summary>
public enum StateID
{
    Idle_0 = 1,
    Death_0 = 2,

    /// <summary>Walks back and forth, with a rest at each end.</summary>
    Hover = 3,
    /// <summary>Shoots at given angles instead of aiming at the target.</summary>
    FixedShoot_0 = 4,
    AutoShoot_0 = 5,
    Beat_0 = 6,
    Chase_0 = 7,

    /// <summary>Waits until the target has come near, then switches to another state.</summary>
    SwitchStateForDistance = 8,

    /// <summary>Stands still until the target comes near, then chases it.</summary>
    Guard_0 = 9,
}

/// <summary>Sets of states for the characters in the tutorial, and the records with the settings of these states.</summary>
public sealed class ConfigAIFSM : ConfigBase
{
    public List<AIData> mAIDatas = [new()];
    public List<HoverData?> mHoverDatas = [new()];
    public List<FixedShoot_0Data?> mFixedShoot_0Datas = [new()];
    public List<AutoShoot_0Data?> mAutoShoot_0Datas = [new()];
    public List<Beat_0Data?> mBeat_0Datas = [new()];
    public List<Chase_0Data?> mChase_0Datas = [new()];
    public List<SwitchStateForDistanceData?> mSwitchStateForDistanceDatas = [null, null];
    public List<Guard_0Data?> mGuard_0Datas = [new()];
}

/// <summary>A set of states; a character starts in the first.</summary>
[Serializable]
public sealed class AIData
{
    public int id = 1;
    public List<StateConfigData> mStateConfigDatas = [new()];
}

[Serializable]
public sealed class StateConfigData
{
    public StateID eStateID = StateID.Idle_0;

    /// <summary>The index of the state's record in the list for its kind.</summary>
    public int mStateConfigDataIndex;
}

/// <summary>Times are in seconds.</summary>
[Serializable]
public abstract class StateData;

[Serializable]
public sealed class HoverData : StateData
{
    /// <summary>Whether the character first walks to the left.</summary>
    public bool isLeftOrRightWhenStart;
    public float hoverSpeed = 0.5f;
    public float hoverDuration = 2;
    public float intervalTime = 1.5f;
}

[Serializable]
public sealed class FixedShoot_0Data : StateData
{
    public bool isLoop = true;

    /// <summary>The shots at a target to the left, and at any target until it first passes the character.</summary>
    public List<FixedShoot_0DataExtra> mFixedShoot_0DataExtras_0 = [new()];

    /// <summary>The shots at a target to the right; as many as for the left.</summary>
    public List<FixedShoot_0DataExtra> mFixedShoot_0DataExtras_1 = [new()];
}

[Serializable]
public sealed class FixedShoot_0DataExtra
{
    public Vector3 shootEulerAngles = new(45, 0, 0);
    public float shootIntervalTime = 2;
}

[Serializable]
public sealed class AutoShoot_0Data : StateData
{
    public bool isLoop = true;

    /// <summary>After a shot, until it aims again.</summary>
    public float aimAtIntervalTime = 0.3f;
    public float shootRange = 15;
    public List<AutoShoot_0DataExtra> mAutoShoot_0DataExtras = [new()];
}

[Serializable]
public sealed class AutoShoot_0DataExtra
{
    public float shootIntervalTime = 2;
}

[Serializable]
public sealed class Beat_0Data : StateData
{
    public float beatRange = 1.5f;
    public bool isLoop = true;
    public List<Beat_0DataExtra> mBeat_0DataExtras = [new()];
}

[Serializable]
public sealed class Beat_0DataExtra
{
    public float beatIntervalTime = 0.3f;
}

[Serializable]
public sealed class Chase_0Data : StateData
{
    public float chaseSpeed = 1;
    public float stopChase_0DistanceForBeat = 2;
    public float stopChase_0DistanceForShoot = 25;

    /// <summary>The character gives up the chase of a target that is farther away.</summary>
    public float stopChase_0DistanceForGuard = 35;

    /// <summary>The layers of the obstacles that the character jumps over.</summary>
    public int detectObstacleLayerMask = 552961;
    public float jumpIntervalTime = 0.1f;
}

[Serializable]
public sealed class SwitchStateForDistanceData : StateData
{
    public StateID eStateID = StateID.Chase_0;
    public float distance = 3;
    public float detectIntervalTime = 0.2f;
    public float switchStateDelayTime = 2;
}

[Serializable]
public sealed class Guard_0Data : StateData
{
    /// <summary>Without a gun, the character begins to chase a target that is closer than this.</summary>
    public float stopGuard_0DistanceForBeat = 35;

    /// <summary>The same with a gun or any other weapon.</summary>
    public float stopGuard_0DistanceForShoot = 35;
    public float detectIntervalTime = 0.3f;
}
