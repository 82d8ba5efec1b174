namespace Client.Community;

using Record = Dictionary<string, object?>;

/// <summary>Messages between the game and plug-ins that the game itself neither sends nor answers; see <see cref="Nimbra"/>.</summary>
public static class PluginRequests
{
    public static void SetGetAccountTokenDelegate(Func<Record?>? handler) => Nimbra.SetCallback("game_getToken", handler);

    public static void SetPlaySoundDelegate(Action<string?>? handler) => Nimbra.SetCallback("game_playSound", handler);

    public static void SetJumpDelegate(Action<string?>? handler) => Nimbra.SetCallback("game_jump", handler);

    public static void SetShowItemTipsDelegate(Action<string?>? handler) => Nimbra.SetCallback("game_showItemTips", handler);

    public static void SetGetCurrencyDelegate(Func<Record?>? handler) => Nimbra.SetCallback("game_getCurrency", handler);

    public static void SetProgramAssetProgressCallback(Action<string?>? handler) => Nimbra.SetCallback("game_programAssetProgress", handler);

    /// <summary>Never sent by the game itself; the plug-in decides what it means.</summary>
    public static void RequestPrenotice(Record argument) => Nimbra.CallWithDic("command_requestPrenotice", argument);
}
