/*
 * Turns the configuration entry with a given id into a state machine: the listed states are
 * created, given their data records and added in list order. AddAI attaches an APC, whose
 * Initialize fetches the machine from GetAPCFSMSystem and then enters the first state.
 */
using Client.Data;
using Client.Player;

namespace Client.Ai;

/// <summary>Builds the state machine of a tutorial character (<see cref="APC"/>) from the configuration.</summary>
public static class APCCommon
{
    public static void AddAI(PlayerRootScript targetController, int aiID) =>
        targetController.gameObject.AddComponent<APC>().Initialize(targetController, aiID);

    /// <summary>Creates the state machine with this id, without states if the configuration doesn't contain it.</summary>
    public static APCFSMSystem GetAPCFSMSystem(int id)
    {
        var machine = new APCFSMSystem();
        var config = ConfigLoader.ins?.GetConfig<ConfigAIFSM>();
        // A missing configuration, id or list leaves nothing to loop over, so config can't be null
        // inside.
        foreach (var entry in config?.mAIDatas.Find(data => data.id == id)?.mStateConfigDatas ?? [])
        {
            var state = CreateState(entry.eStateID);
            state?.Initialize(machine, FindData(config!, entry));
            // The order of entries counts, since the first state added becomes the current one.
            // For an id unknown to CreateState this passes null, which AddState logs and skips.
            machine.AddState(state);
        }
        return machine;
    }

    private static FSMState? CreateState(StateID id) => id switch
    {
        StateID.Idle_0 => new Idle_0(),
        StateID.Death_0 => new Death_0(),
        StateID.Hover => new Hover(),
        StateID.FixedShoot_0 => new FixedShoot_0(),
        StateID.AutoShoot_0 => new AutoShoot_0(),
        StateID.Beat_0 => new Beat_0(),
        StateID.Chase_0 => new Chase_0(),
        StateID.SwitchStateForDistance => new SwitchStateForDistance(),
        StateID.Guard_0 => new Guard_0(),
        _ => null,
    };

    private static StateData? FindData(ConfigAIFSM config, StateConfigData entry)
    {
        IReadOnlyList<StateData?> records = entry.eStateID switch
        {
            StateID.Hover => config.mHoverDatas,
            StateID.FixedShoot_0 => config.mFixedShoot_0Datas,
            StateID.AutoShoot_0 => config.mAutoShoot_0Datas,
            StateID.Beat_0 => config.mBeat_0Datas,
            StateID.Chase_0 => config.mChase_0Datas,
            StateID.SwitchStateForDistance => config.mSwitchStateForDistanceDatas,
            StateID.Guard_0 => config.mGuard_0Datas,
            _ => [],
        };
        var index = entry.mStateConfigDataIndex;
        if (index >= 0 && index < records.Count && records[index] is { } record)
        {
            return record;
        }
        // With 3 records, index 3 or -1 gets here. Ids after Death_0 up to Guard_0 log an error,
        // others return null silently; either way the state is still initialized, with null data.
        if (entry.eStateID is > StateID.Death_0 and <= StateID.Guard_0)
        {
            Debug.LogError($"ConfigAIFSM has no record {index} for {entry.eStateID}");
        }
        return null;
    }
}
