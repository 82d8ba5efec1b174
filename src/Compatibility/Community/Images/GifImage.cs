/*
 * Loads a GIF through ImageLoader.Fetch, decodes it in a task and shows its frames on the RawImage
 * of the same object. Load starts a coroutine, which runs Open once the file has arrived; Open
 * waits for its turn, awaits Read and sets the fields that Update then uses to advance frames. The
 * static s_reading is shared by the instances and makes them take turns.
 */
using System.Collections;
using EngineApi.UI;

namespace Client.Community;

/// <summary>Plays a GIF on its object's raw image in a loop.</summary>
public sealed class GifImage : ScriptBehaviour
{
    /// <summary>GIFs are decoded one at a time, so that the memory of each is counted before the next begins.</summary>
    private static Task s_reading = Task.CompletedTask;

    private AnimatedImage? _animatedImage;
    private int _frame;
    private double _nextFrameTime;

    public bool isPlaying { get; set; }

    public void Load(string url, string? cachePath, bool autoPlay, Action? firstFrame, Action? done) => StartCoroutine(ImageLoader.Fetch(url, cachePath, file =>
        Open(file, autoPlay, firstFrame, done)));

    protected override void Update()
    {
        // Unscaled time keeps the animation independent of the time scale. At most one frame is
        // advanced per update, so a late update delays frames instead of skipping them.
        if (_animatedImage is not null && isPlaying && Time.unscaledTime >= _nextFrameTime)
        {
            _frame = (_frame + 1) % _animatedImage.frameCount;
            _nextFrameTime = Time.unscaledTime + _animatedImage.Show(_frame);
        }
    }

    private IEnumerator Open(byte[] file, bool autoPlay, Action? firstFrame, Action? done)
    {
        // Nothing yields between the end of this loop and the assignment of s_reading, so only one
        // waiting coroutine gets through.
        while (!s_reading.IsCompleted)
        {
            yield return null;
        }
        var reading = Read(file, LuaManager.scriptHost?.GetFreeMemoryBudget(AnimatedImage.MaxBytes) ?? AnimatedImage.MaxBytes);
        s_reading = reading;
        yield return new WaitUntil(() => reading.IsCompleted);
        // The status is tested first, because reading Result of a failed task would throw here.
        if (!reading.IsCompletedSuccessfully || reading.Result is not { } make)
        {
            Loger.Log("The file is not a valid GIF, or too large.", LogType.Log);
            yield break;
        }
        (_animatedImage, _frame, isPlaying) = (make(), 0, autoPlay);
        LuaManager.scriptHost?.TrackMemory(_animatedImage, _animatedImage.bytes);
        _nextFrameTime = Time.unscaledTime + _animatedImage.Show(0);
        if (GetComponent<RawImage>() is { } image)
        {
            image.texture = _animatedImage.texture;
        }
        firstFrame?.Invoke();
        done?.Invoke();
    }

    private static async Task<Func<AnimatedImage>?> Read(byte[] file, long maxBytes)
    {
        // Kept in a local, so that the marker that was begun is also the one that is ended, even
        // if decoding throws.
        var crashMarker = PluginCrashHistory.Marker;
        crashMarker?.Begin();
        try
        {
            return await AnimatedImage.Read(file, maxBytes).ConfigureAwait(false);
        }
        finally
        {
            crashMarker?.End();
        }
    }
}
