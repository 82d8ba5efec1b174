using System.Collections;
using Client.Match;
using Client.Multiplayer;
using Client.Player;

namespace Client.Ai;

/// <summary>Lets a bot control a character, on the host, while a level runs.</summary>
[ExecutionOrder(ExecutionOrderAttribute.BeforeSteps)]
public sealed class SimpleAI2 : ScriptBehaviour
{
    private PlayerRootScript? _fighter;
    private AISystem? _aiSystem;
    private Coroutine? _delayedStart;
    private bool _isStarted;

    /// <summary>Whether the bot acts now. After the match it no longer does.</summary>
    private bool IsActing => _isStarted && !IMatch.IsOver && IBattleConnection.Live.IsHost && _fighter != null && !_fighter.info.isNotAlive;

    /// <summary>
    /// The bot starts when a level does. Without a room there may be no event for that, and a bot that replaces a player may join during a level: in these
    /// cases it doesn't wait for the event.
    /// </summary>
    public void Initialize(PlayerRootScript fighter)
    {
        _fighter = fighter;
        _fighter.IsAI = true;
        _aiSystem = AISystem.Create(fighter);
        if (!IBattleConnection.Live.IsNetwork || GameMgr.ins is { GameHasStartForMap: true })
        {
            _delayedStart = StartCoroutine(DelayRun());
        }
    }

    public void SetAIState(bool start)
    {
        StopCoroutine(_delayedStart);
        _isStarted = start;
        if (start)
        {
            _aiSystem?.Restart();
        }
    }

    protected override void Awake() => GameMgr.GameHasStartEvent += OnLevelChanged;

    protected override void Update()
    {
        if (Time.timeScale == 0)
        {
            _aiSystem?.SkipFrame();
        }
        else if (IsActing)
        {
            _aiSystem?.Run();
        }
    }

    protected override void OnDestroy()
    {
        GameMgr.GameHasStartEvent -= OnLevelChanged;
        if (_fighter != null)
        {
            _fighter.IsAI = false;
        }
    }

    /// <summary>Called when a level begins or ends.</summary>
    private void OnLevelChanged(bool begins)
    {
        SetAIState(false);
        if (begins)
        {
            // Otherwise the bot would keep the movement that it had at the end of the last level.
            _fighter.Alive()?.playerOpt.input = default;
            _delayedStart = StartCoroutine(DelayRun());
        }
    }

    /// <summary>Gives each bot a short delay of its own, or all would start in the same frame.</summary>
    private IEnumerator DelayRun()
    {
        yield return new WaitForSeconds(Random.Range(0.1f, 0.3f));
        SetAIState(true);
    }
}
