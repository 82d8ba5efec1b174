using Client.Core;

namespace Client.Presentation;

/// <summary>Applies the player's volume to the music of the results screen.</summary>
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
