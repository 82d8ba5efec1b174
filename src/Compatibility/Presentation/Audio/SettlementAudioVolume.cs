using Client.Core;

namespace Client.Presentation;

/// <summary>Plays the music of the results as loud as the player wants it.</summary>
public sealed class SettlementAudioVolume : ScriptBehaviour
{
    protected override void Start()
    {
        if (Camera.main is { } camera)
        {
            camera.gameObject.FetchComponent<AudioSource>().volume = AudioMgr.GetBGMVolume();
        }
    }
}
