using System.Collections;
using System.Text.Json;

namespace Client.Sdk;

/// <summary>Lets the guest account make films of the game's window; they lie in the player's folder.</summary>
internal sealed class WindowFilms : ScriptBehaviour
{
    private static WindowFilms? s_ins;

    private FilmRecorder? _film;
    private string _path = "";

    public static void AddTo(GuestAccount account)
    {
        account.Functions["isSupportRecord"] = static _ => FilmRecorder.isSupported;
        account.Functions["ScreenRecordBegin"] = _ => Ensure().Begin(account);
        account.Functions["ScreenRecordPause"] = static _ => Ensure().Pause(true);
        account.Functions["ScreenRecordResume"] = static _ => Ensure().Pause(false);
        account.Functions["ScreenRecordStop"] = _ => Ensure().End(account);
    }

    protected override void OnDestroy() => _film?.Dispose();

    private static WindowFilms Ensure()
    {
        if (s_ins == null)
        {
            s_ins = new GameObject(nameof(WindowFilms)).AddComponent<WindowFilms>();
            DontDestroyOnLoad(s_ins.gameObject);
        }
        return s_ins;
    }

    private static void Answer(GuestAccount account, int action, string what) => account.Answer(SdkAnswer.CallFunction, 0,
        JsonSerializer.Serialize(new { type = RecordScreenButtJoint.AnswerType, msg = new { action, actionDesc = what } }));

    private bool Begin(GuestAccount account)
    {
        _film?.Dispose();
        _path = Path.Combine(Application.persistentDataPath, "Films", $"{DateTime.Now:yyyy-MM-dd HH.mm.ss}.mp4");
        _film = FilmRecorder.Start(_path);
        if (_film is null)
        {
            Answer(account, -1, "");
            return false;
        }
        StartCoroutine(Run(_film));
        return true;
    }

    private bool Pause(bool isPaused)
    {
        if (_film is not null)
        {
            _film.isPaused = isPaused;
        }
        return _film is not null;
    }

    private bool End(GuestAccount account)
    {
        if (_film is not { } film)
        {
            return false;
        }
        var path = _path;
        _film = null;
        film.Finish().ContinueWith(done => Answer(account, done is { IsCompletedSuccessfully: true, Result: true } ? 0 : -1, path));
        return true;
    }

    private IEnumerator Run(FilmRecorder film)
    {
        while (film == _film)
        {
            yield return new WaitForEndOfFrame();
            if (film == _film)
            {
                film.Capture();
            }
        }
    }
}
