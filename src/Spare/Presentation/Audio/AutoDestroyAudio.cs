using System.Collections;
using Client.Core;

namespace Client.Presentation;

/// <summary>Added to an object that lives on, plays one sound there and takes itself away.</summary>
public sealed class AutoDestroyAudio : ScriptBehaviour
{
    public AudioClip? clip;
    public float volume = 1;

    public void Play(AudioClip? clip, float volume)
    {
        (this.clip, this.volume) = (clip, volume);
        StartCoroutine(PlayTask());
    }

    private IEnumerator PlayTask()
    {
        if (clip != null)
        {
            gameObject.FetchComponent<AudioSource>().PlayOneShot(clip, volume);
            yield return new WaitForSeconds(clip.length);
        }
        Destroy(this);
    }
}
