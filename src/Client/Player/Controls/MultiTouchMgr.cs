/*
 * Switches the engine's global multi-touch flag through static members that need no instance; the
 * instance itself outlives scene loads and turns the flag off in Start.
 */
using Client.Core;

namespace Client.Player;

/// <summary>Battles need several fingers, menus only one.</summary>
public sealed class MultiTouchMgr : SceneSingleton<MultiTouchMgr>
{
    public static bool NowMultiTouchStatus => Input.multiTouchEnabled;

    public static void StartMultiTouch() => Input.multiTouchEnabled = true;

    public static void StopMultiTouch() => Input.multiTouchEnabled = false;

    protected override void Awake()
    {
        base.Awake();
        DontDestroyOnLoad(gameObject);
    }

    protected override void Start() => StopMultiTouch();
}
