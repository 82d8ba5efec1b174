using System.Globalization;
using Client.Net;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>Shows the ping and the frames per second.</summary>
public sealed class ClientStatus : ScriptBehaviour
{
    /// <summary>Numbers that change in each frame can't be read.</summary>
    private const float Pause = 0.5f;

    private float _sinceShown;
    private int _frames;

    public Text? ping;
    public Text? fps;

    protected override void Update()
    {
        _frames++;
        _sinceShown += Time.unscaledDeltaTime;
        if (_sinceShown < Pause || ping == null || fps == null)
        {
            return;
        }
        ping.text = BattleServer.ins is { IsNetwork: true, IsAlone: false } link ? $"{link.Ping2} ms" : "";
        fps.text = MathF.Round(_frames / _sinceShown).ToString(CultureInfo.InvariantCulture);
        (_sinceShown, _frames) = (0, 0);
    }
}
