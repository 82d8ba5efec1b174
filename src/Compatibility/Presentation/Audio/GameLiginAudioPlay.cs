namespace Client.Presentation;

/// <summary>Plays the lobby's music in its scene.</summary>
public sealed class GameLiginAudioPlay : ScriptBehaviour
{
    protected override void Start() => BattleBgAudio.ins?.PlayLobby();
}
