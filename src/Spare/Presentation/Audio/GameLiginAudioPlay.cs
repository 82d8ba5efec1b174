namespace Client.Presentation;

/// <summary>In scenes that begin with music.</summary>
public sealed class GameLiginAudioPlay : ScriptBehaviour
{
    protected override void Start() => BattleBgAudio.ins?.PlayLobby();
}
