/*
 * Shows a decoded film frame by frame on a RawImage. Open waits its turn on the shared s_reading
 * task, has Read decode the bytes, then builds the film and shows frame 0. Update moves it on
 * while isPlaying is set, and does nothing until _film is there.
 */
using System.Collections;
using EngineApi.UI;

namespace Client.Community;

/// <summary>Plays a GIF on its object's raw image in a loop.</summary>
public sealed class GifImage : ScriptBehaviour
{
    /// <summary>GIFs are decoded one at a time, so that the memory of each is counted before the next begins.</summary>
    private static Task s_reading = Task.CompletedTask;

    private Film? _film;
    private int _frame;
    private double _next;

    public bool isPlaying { get; set; }

    public void Load(string url, string? cachePath, bool autoPlay, Action? firstFrame, Action? done) => StartCoroutine(ImageLoader.Fetch(url, cachePath, file =>
        Open(file, autoPlay, firstFrame, done)));

    protected override void Update()
    {
        if (_film is not null && isPlaying && Time.unscaledTime >= _next)
        {
            // Wraps at the end: with 3 frames, 2 is followed by (2 + 1) % 3 = 0. A long hitch
            // moves it one frame, not several.
            _frame = (_frame + 1) % _film.count;
            _next = Time.unscaledTime + _film.Show(_frame);
        }
    }

    private IEnumerator Open(byte[] file, bool autoPlay, Action? firstFrame, Action? done)
    {
        // A failed task counts as completed too, so one bad file doesn't block the next. Nothing
        // yields between this test and setting s_reading, so two waiters can't both pass in one
        // frame.
        while (!s_reading.IsCompleted)
        {
            yield return null;
        }
        var reading = Read(file, LuaManager.scriptHost?.RoomFor(Film.MostBytes) ?? Film.MostBytes);
        s_reading = reading;
        yield return new WaitUntil(() => reading.IsCompleted);
        // Result would throw for a failed task, so success is tested first.
        if (!reading.IsCompletedSuccessfully || reading.Result is not { } make)
        {
            Loger.Log("The file is not a GIF.", LogType.Log);
            yield break;
        }
        (_film, _frame, isPlaying) = (make(), 0, autoPlay);
        LuaManager.scriptHost?.Note(_film, _film.bytes);
        _next = Time.unscaledTime + _film.Show(0);
        if (GetComponent<RawImage>() is { } image)
        {
            image.texture = _film.texture;
        }
        firstFrame?.Invoke();
        done?.Invoke();
    }

    private static async Task<Func<Film>?> Read(byte[] file, long room)
    {
        var marker = PluginCrashHistory.Mark;
        marker?.Begin();
        try
        {
            return await Film.Read(file, room).ConfigureAwait(false);
        }
        finally
        {
            marker?.End();
        }
    }
}
