using Client.Net;

namespace Client.Sdk;

/// <summary>The account library of this game, in which everybody is a guest. Each server knows them by one of the <see cref="GuestKeys"/>.</summary>
public sealed class GuestAccount : IAccountLibrary
{
    private (string Object, string Method) _listener;
    private bool _isLoggedIn;

    public GuestAccount() => WindowFilms.AddTo(this);

    /// <summary>Functions that features of this machine offer by name; each is called with its parameters, and returns whether it succeeded.</summary>
    public Dictionary<string, Func<IReadOnlyDictionary<string, string>, bool>> Functions { get; } = [];

    public object? Call(string entryPoint, params object?[] args)
    {
        switch (entryPoint)
        {
            case "nativeRegister":
                _listener = ((string)args[0]!, (string)args[1]!);
                return null;
            case "nativeInit":
                Answer(SdkAnswer.Init, 0);
                return null;
            case "nativeLogin" or "nativeLoginExtend" or "nativeFunLogin":
                _isLoggedIn = true;
                Answer(SdkAnswer.Login, 0, """{"account":"guest","channel":1}""");
                return null;
            case "nativeQuitGameBtn":
                Answer(SdkAnswer.Quit, 0);
                return null;
            case "nativeShare" or "nativeShareWithUI":
                // There is nobody to share with.
                Answer(SdkAnswer.Share, -4, """{"type":0,"msg":""}""");
                return null;
            case "nativeOpenBaseWeb":
                Application.OpenURL((string?)args[0]);
                return null;
            case "nativeCallFunction":
                return Functions.TryGetValue((string)args[0]!, out var function) && function(SdkText.Split((string)args[1]!));
            case "nativeIsLogined":
                return _isLoggedIn;
            case "nativeGetPlatformId":
                return 1;
            default:
                return null;
        }
    }

    /// <summary>Answers in the next frame, as every library does.</summary>
    public void Answer(int what, int code, string msg = "")
    {
        var (name, method) = _listener;
        MainThread.ins?.Post(() => GameObject.Find(name)?.SendMessage(method, $"what={what}&code={code}&msg={msg}"));
    }
}
