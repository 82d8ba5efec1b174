using System.Collections;
using Client.Match;
using Client.Player;

namespace Client.Ai;

/// <summary>Lets a bot play a character: from the start of a level on, on the machine that is the host.</summary>
[ExecutionOrder(-20)]
public sealed class SimpleAI2 : ScriptBehaviour
{
    private PlayerRootScript? controller;
    private AISystem? aISystem;
    private Coroutine? _delayedStart;
    private bool halfRunAI;

    /// <summary>He acts.</summary>
    private bool runAI => halfRunAI && IBattleLink.Live.IsHost && controller != null && !controller.info.isNotAlive;

    /// <summary>Without a room nobody may say that it begins.</summary>
    public void Initialize(PlayerRootScript player)
    {
        controller = player;
        controller.IsAI = true;
        aISystem = AISystem.Create(player);
        if (!IBattleLink.Live.IsNetwork)
        {
            _delayedStart = StartCoroutine(DelayRun());
        }
    }

    public void SetAIState(bool start)
    {
        StopCoroutine(_delayedStart);
        halfRunAI = start;
        if (start)
        {
            aISystem?.Restart();
        }
    }

    protected override void Awake() => GameMgr.GameHasStartEvent += SetAIState;

    protected override void Update()
    {
        if (runAI)
        {
            aISystem?.Run();
        }
    }

    protected override void OnDestroy() => GameMgr.GameHasStartEvent -= SetAIState;

    private IEnumerator DelayRun()
    {
        yield return new WaitForSeconds(Random.Range(0.1f, 0.3f));
        halfRunAI = true;
    }
}
