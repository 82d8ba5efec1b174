using System.Collections;
using CharacterLoop;

namespace Client.Player;

/// <summary>
/// Moves all characters of a scene, once in each physics step: the game must not feel different at another frame rate, and forces that
/// come between two steps make the fighters tremble.
/// </summary>
[ExecutionOrder(-10)]
public sealed class SystemRunner : ScriptBehaviour
{
    public static SystemRunner? ins { get; private set; }

    protected override void Awake()
    {
        if (ins != null)
        {
            Debug.LogError("SystemRunner has been exist");
        }
        ins = this;
    }

    protected override void FixedUpdate()
    {
        if (ins != this)
        {
            return;
        }
        var characters = EntityMgr.ins;
        characters.PreUpdate();
        characters.RunFrameSystems();
        characters.RunStepSystems();
        characters.FlushDeleted();
    }

    protected override void OnEnable() => StartCoroutine(AfterSteps());

    private IEnumerator AfterSteps()
    {
        var nextStep = new WaitForFixedUpdate();
        while (true)
        {
            yield return nextStep;
            if (ins == this)
            {
                EntityMgr.ins.RunAfterStep();
            }
        }
    }

    protected override void OnDestroy()
    {
        if (ins == this)
        {
            ins = null;
        }
    }
}
