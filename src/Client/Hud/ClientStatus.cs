using System.Globalization;
using Client.Net;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>Shows the ping and the frames per second.</summary>
public sealed class ClientStatus : ScriptBehaviour
{
    /// <summary>Seconds between two updates: numbers that change in each frame can't be read.</summary>
    private const float UpdateInterval = 0.5f;

    private float _sinceUpdate;
    private int _frames;

    public Text? ping;
    public Text? fps;

    protected override void Update()
    {
        _frames++;
        _sinceUpdate += Time.unscaledDeltaTime;
        if (_sinceUpdate < UpdateInterval || ping == null || fps == null)
        {
            return;
        }
        ping.text = BattleServer.ins is { IsNetwork: true, IsAlone: false } connection ? $"{connection.Ping2} ms" : "";
        fps.text = MathF.Round(_frames / _sinceUpdate).ToString(CultureInfo.InvariantCulture);
        (_sinceUpdate, _frames) = (0, 0);
    }
}
