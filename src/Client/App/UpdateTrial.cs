using Client.Core;
using Client.Data;
using Client.Net;
using Client.Player;
using Client.Script;
using EngineApi.UI;

namespace Client.App;

/// <summary>
/// Watches the files of an update at work. A new one has to show that the player gets through the start screen into the hub; otherwise the game
/// goes back to the last good state at once. One that is proven goes too when there is nothing left that a player could do: its files may have been
/// damaged. Matches don't count: whoever is in one has come through.
/// </summary>
internal sealed class UpdateTrial : ScriptBehaviour
{
    /// <summary>Seconds in which a place can be used, until that is believed.</summary>
    private const float TimeToProve = 3;

    /// <summary>A slow frame is no long wait.</summary>
    private const float LongestFrame = 0.1f;

    /// <summary>Script errors that were caught on their way are lines of the log, and have this in them.</summary>
    private const string ScriptTrace = "stack traceback:";

    /// <summary>A panel that can't be made.</summary>
    private const string ScreenError = "UIMgr ";

    /// <summary>Plug-ins come from elsewhere, and their errors are no fault of the game's files.</summary>
    private const string PlugIn = "nimbra";

    private readonly int _thread = Environment.CurrentManagedThreadId;
    private Scene? _place;
    private float _usable;
    private float _useless;
    private string? _failure;

    /// <summary>The player is on the start screen or in the hub, and can see it.</summary>
    internal static bool IsHome => (HomeScenes.IsStart || HomeScenes.IsHub) && SplashFilm.ins == null;

    /// <summary>The scripts have started, and there is something that a player can do.</summary>
    private static bool IsUsable => Patcher.ins is { _LuaHasResponseOK: true }
        && Selectable.allSelectables.Exists(static control => control.IsInteractable())
        && (!HomeScenes.IsHub || PlayerRootScript.self != null);

    protected override void Awake()
    {
        if (PatchFolder.Chosen is null)
        {
            enabled = false;
            return;
        }
        Debug.logMessageReceived += Hear;
        PatchFolder.SetTrial(true);
    }

    protected override void Update()
    {
        if (!IsHome)
        {
            return;
        }
        if (!ReferenceEquals(_place, SceneManager.activeScene))
        {
            _place = SceneManager.activeScene;
            _usable = 0;
            PatchFolder.SetTrial(true);
        }
        var passed = Math.Min(Time.unscaledDeltaTime, LongestFrame);
        (_usable, _useless) = IsUsable ? (_usable + passed, 0) : (Math.Min(_usable, 0), _useless + passed);
        if (_useless > DevConfig.MAX_LUA_RESPONSE_TIMEOUT_LIMIT)
        {
            _failure ??= "there is nothing that a player could do";
        }
        if (_failure is not null)
        {
            Debug.LogWarning($"The update {PatchFolder.Chosen?.Name} is given up: {_failure}");
            enabled = false;
            PatchFolder.Reject();
            RestartHandler.RestartForHotUpdate();
        }
        else if (_usable > TimeToProve)
        {
            _usable = float.NegativeInfinity;
            if (HomeScenes.IsHub)
            {
                PatchFolder.Prove();
                enabled = false;
            }
            else
            {
                PatchFolder.SetTrial(false);
            }
        }
    }

    protected override void OnDestroy()
    {
        Debug.logMessageReceived -= Hear;
        // Who leaves early says nothing against it; who leaves because nothing works does.
        if (_useless < DevConfig.MAX_LUA_RESPONSE_TIMEOUT_LIMIT / 2)
        {
            PatchFolder.SetTrial(false);
        }
    }

    private void Hear(string message, string trace, LogType type)
    {
        if (Environment.CurrentManagedThreadId == _thread && IsHome && PatchFolder.Chosen is { State: UpdateState.New }
            && (type == LogType.Exception || type == LogType.Error
                && (message.Contains(ScriptTrace, StringComparison.Ordinal) || message.StartsWith(ScreenError, StringComparison.Ordinal)))
            && !(message + trace).Contains(PlugIn, StringComparison.OrdinalIgnoreCase))
        {
            _failure ??= message;
        }
    }
}
