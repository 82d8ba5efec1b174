/*
 * Play stores its arguments and starts a coroutine, which plays the clip, waits for the clip's
 * length and then destroys this component. Without a clip it is destroyed at once.
 */
using System.Collections;
using Client.Core;

namespace Client.Presentation;

/// <summary>Plays one sound at its object, then removes itself. The object stays.</summary>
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
