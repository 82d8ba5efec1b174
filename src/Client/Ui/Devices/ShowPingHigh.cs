/*
 * Shows the battle server's ping in a badge while it is at least 121 ms. No connection counts as 0
 * and hides the badge.
 */
using Client.Net;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Warns of a slow connection.</summary>
public sealed class ShowPingHigh : ScriptBehaviour
{
    private const int MinShownPing = 121;

    /// <summary>The largest value that fits into the badge.</summary>
    private const int MaxShownPing = 9999;

    private int _shownPing;

    public Text text = null!;
    public GameObject badge = null!;

    protected override void Start() => badge.SetActive(false);

    protected override void Update()
    {
        var ping = BattleServer.ins is { Connection.IsConnected: true } server ? Math.Min(server.Ping2, MaxShownPing) : 0;
        badge.SetActive(ping >= MinShownPing);
        // Text is only rebuilt for a new value: 120 stays hidden, 121 gives "121ms", and 12000
        // gives "9999ms" once.
        if (ping >= MinShownPing && ping != _shownPing)
        {
            _shownPing = ping;
            text.text = $"{ping}ms";
        }
    }
}
