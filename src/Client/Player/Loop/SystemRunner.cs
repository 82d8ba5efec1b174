using System.Collections;
using CharacterLoop;
using Client.Core;

namespace Client.Player;

/// <summary>
/// Runs the systems for all characters of a scene, once per physics step: the game must feel the same at any frame rate, and forces that are applied between
/// two steps make fighters tremble.
/// </summary>
[ExecutionOrder(-10)]
public sealed class SystemRunner : SceneSingleton<SystemRunner>
{
    protected override void Awake()
    {
        if (ins != null)
        {
            Debug.LogError("SystemRunner has been exist");
        }
        base.Awake();
    }

    protected override void FixedUpdate()
    {
        if (ins != this)
        {
            return;
        }
        var characters = EntityMgr.ins;
        characters.PreUpdate();
        // In spite of their name, these also run once per step.
        characters.RunFrameSystems();
        characters.RunStepSystems();
        characters.FlushDeleted();
    }

    protected override void OnEnable() => StartCoroutine(RunAfterSteps());

    private IEnumerator RunAfterSteps()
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
}
