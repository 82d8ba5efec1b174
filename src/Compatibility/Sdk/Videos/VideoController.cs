using Client.Net;
using EngineApi.Lua;

namespace Client.Sdk;

/// <summary>Videos within screens, for scripts.</summary>
public sealed class VideoController : ScriptBehaviour
{
    private const string Folder = "AssetBundles/videos/";

    private LuaFunction? _listener;

    public VideoPlayer? videoPlayer;

    /// <summary>A video of an update replaces the one of the game. Null when there is neither.</summary>
    internal static string? FindVideo(string videoName)
    {
        var patched = UpdateStorage.GetFilePath(Folder + videoName);
        return File.Exists(patched) ? patched : ContentFiles.Find(Folder + videoName);
    }

    public void ShowVideo(string? videoName)
    {
        if (videoPlayer == null || string.IsNullOrEmpty(videoName))
        {
            return;
        }
        if (VideoPlayer.isSupported && FindVideo(videoName) is { } path)
        {
            videoPlayer.Play(path);
        }
        else
        {
            OnVideoEvent("Error", "LoadFailed");
        }
    }

    /// <summary>Sets the function that gets the names of events and errors; it replaces the previous one.</summary>
    public void RegisterVideoCallfunc(LuaFunction? function)
    {
        _listener?.Dispose();
        _listener = function;
    }

    public void OnVideoEvent(string what, string error) => _listener?.Call(what, error);

    protected override void Awake()
    {
        if (videoPlayer != null)
        {
            videoPlayer.Started += () => OnVideoEvent("Started", "None");
            videoPlayer.Ended += wasShown => OnVideoEvent(wasShown ? "FinishedPlaying" : "Error", wasShown ? "None" : "DecodeFailed");
        }
    }

    protected override void OnDestroy() => RegisterVideoCallfunc(null);
}
