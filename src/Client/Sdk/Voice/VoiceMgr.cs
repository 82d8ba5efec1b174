using System.Collections;
using Client.Core;
using Client.Data;
using Client.Net;

namespace Client.Sdk;

/// <summary>Voice messages in a match: records the player's own and uploads them, and plays those of others one by one.</summary>
public sealed class VoiceMgr : SceneSingleton<VoiceMgr>
{
    private const int MessageSeconds = 5;
    private const int MaxQueuedMessages = 8;

    private readonly Queue<string> _downloadQueue = [];
    private AudioSource _speaker = null!;
    private bool _isPlaying;

    /// <summary>Authorizes this player to send messages; the server issues it at each login.</summary>
    public static string? Token { get; set; }

    // Scripts can change these.

    /// <summary>Whether there is a button for messages.</summary>
    public static bool IsEnabled { get; set; } = true;

    public static bool IsMicrophoneOn { get; set; } = true;

    /// <summary>Whether messages of other players are heard.</summary>
    public static bool IsSpeakerOn { get; set; } = true;

    /// <summary>The volume of these messages, 0 to 1.</summary>
    public static float Volume { get; set; } = 1;

    [NotCloned] public bool IsRecording { get; private set; }

    /// <summary>False while a message is being recorded or played, if voice messages are turned off, or if the player isn't logged in.</summary>
    /// <param name="sent">Receives the id of the uploaded message; null if nothing could be recorded. Not called if the upload fails.</param>
    public static bool StartRecord(Action<string?> sent)
    {
        if (ins is not { IsRecording: false, _isPlaying: false } mgr || !DevConfig.EnableVoice || !IsMicrophoneOn || Token is not { } token)
        {
            return false;
        }
        mgr.StartCoroutine(mgr.Record(token, sent));
        return true;
    }

    /// <summary>Queues another player's message.</summary>
    public static void StartDownload(string fileId)
    {
        if (ins is { } mgr && DevConfig.EnableVoice && IsSpeakerOn && mgr._downloadQueue.Count < MaxQueuedMessages
            && fileId.Length == 32 && fileId.All(char.IsAsciiHexDigit))
        {
            mgr._downloadQueue.Enqueue(fileId);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        _speaker = gameObject.AddComponent<AudioSource>();
    }

    protected override void Update()
    {
        if (!IsRecording && !_isPlaying && _downloadQueue.TryDequeue(out var next))
        {
            StartCoroutine(Play(next));
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Destroy(_speaker);
        if (IsRecording || _isPlaying)
        {
            IGameSound.Live?.ResumeAudio();
        }
    }

    private static string GetUrl(string path) => ServerAddress.Web + "/voice" + path;

    private IEnumerator Record(string token, Action<string?> sent)
    {
        IsRecording = true;
        IGameSound.Live?.PauseAudio();
        var recording = VoiceRecorder.Record(MessageSeconds);
        yield return new WaitUntil(() => recording.IsCompleted);
        IGameSound.Live?.ResumeAudio();
        if (recording.Result is { } sound)
        {
            var sending = WebRequest.PostBytes(GetUrl(""), sound, token);
            yield return sending;
            if (sending.isOk)
            {
                sent(sending.text);
            }
        }
        else
        {
            sent(null);
        }
        IsRecording = false;
    }

    private IEnumerator Play(string id)
    {
        _isPlaying = true;
        var message = WebRequest.Get(GetUrl("/" + id));
        yield return message;
        if (message.isOk)
        {
            var decoding = VoiceRecorder.Decode(message.bytes);
            yield return new WaitUntil(() => decoding.IsCompleted);
            if (decoding.Result is { } clip)
            {
                IGameSound.Live?.PauseAudio();
                (_speaker.clip, _speaker.volume) = (clip, Volume);
                _speaker.Play();
                yield return new WaitForSecondsRealtime(clip.length);
                IGameSound.Live?.ResumeAudio();
            }
        }
        _isPlaying = false;
    }
}
