namespace Client.Presentation;

/// <summary>Starts the music of its scene.</summary>
public sealed class GameLiginAudioPlay : ScriptBehaviour
{
    protected override void Start() => BattleBgAudio.ins?.PlayLobby();
}
