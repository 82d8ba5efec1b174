using Client.Data;
using Client.Match;
using Client.Player;
using Client.Presentation;
using Client.Weapons;

namespace Client.Bridge;

// The settings screen, and going from scene to scene.
public sealed partial class LuaCodeBridge
{
    public static int SettingsGetQualityLevel() => (int)(Settings.ins is null ? QualityLevel.Low : Settings._QualityLevel);

    /// <summary>1 is the finest, 3 the fastest.</summary>
    public static void SetQualityLevel(int level) => Settings.ins?.SetQualityLevel((QualityLevel)level);

    public static void SetSettingMusicVolume(float volume) => Settings.ins?.SetMusicVolume(volume);

    public static void SetSettingEffectVolume(float volume) => Settings.ins?.SetEffectVolume(volume);

    /// <summary>Applies the player's settings for what is shown above the fighters' heads.</summary>
    public static void RefreshCharacterMiscSet() => GameMgr.ins?.characterAllList.ForEach(static fighter => fighter.MiscSet.Alive()?.RefreshMiscSetting());

    /// <summary>Hides or shows other players' emotes.</summary>
    public static void SettingsFacial(bool isHidden)
    {
        if (Settings.ins is { } settings)
        {
            settings.blockFacial = isHidden;
        }
    }

    /// <summary>Whether other players' emotes are hidden.</summary>
    public static bool SettingsGetFacial() => Settings.ins?.blockFacial ?? false;

    /// <summary>Turns other players' voice messages on or off.</summary>
    public static void SettingsChatVoice(bool isHeard)
    {
        if (Settings.ins is { } settings)
        {
            settings._chat_enable = isHeard;
        }
    }

    /// <summary>Applies the player's choice between a directional pad and a joystick on the screen.</summary>
    public static void SettingsSyncMovementUI() => JoyStick.ins?.SyncFromSettings();

    /// <summary>Applies the player's choice how to cancel a shot or a throw.</summary>
    public static void SettingsSyncCancelFire()
    {
        FireJoyStick.ins?.SyncCancelFireMode();
        ThrowJoyStick.ins?.SyncCancelFireMode();
    }

    public static AsyncOperation LoadLevelAsync(string name) => SceneMgr.LoadLevelAsync(name);
}
