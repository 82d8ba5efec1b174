/*
 * Runs a tutorial character's states in physics steps. Initialize builds the machine for an id,
 * enters its first state and subscribes to the character's death, which switches to Death_0.
 * Before that call the steps do nothing. OnDestroy ends the subscription and disposes the machine.
 */
using Client.Data;
using Client.Player;

namespace Client.Ai;

/// <summary>Controls a character of the tutorial with a state machine.</summary>
public sealed class APC : ScriptBehaviour
{
    /// <summary>The character itself.</summary>
    public PlayerRootScript? mController { get; private set; }

    public APCFSMSystem? mAPCFSMSystem { get; private set; }

    public void Initialize(PlayerRootScript fighter, int aiID)
    {
        this.mController = fighter;
        mAPCFSMSystem = APCCommon.GetAPCFSMSystem(aiID);
        mAPCFSMSystem.Initialize(this);
        fighter.health.AddDieEvent(OnDieHandler);
    }

    public void OnDieHandler(PlayerHealth health) => mAPCFSMSystem?.SwitchState((int)StateID.Death_0);

    // In physics steps, not in frames, since walking applies forces.
    protected override void FixedUpdate()
    {
        if (mController != null)
        {
            mController.info.stepStatus = 0;
            mAPCFSMSystem?.currentFSMState?.Update();
        }
    }

    protected override void OnDestroy()
    {
        if (mController != null && mController.health != null)
        {
            mController.health.RemoveDieEvent(OnDieHandler);
        }
        // Disposing clears the machine's thisAPC before the current state's DoBeforeLeaving runs,
        // so a state can't reach this component through it while leaving.
        mAPCFSMSystem?.Dispose();
        mAPCFSMSystem = null;
        mController = null;
    }
}
