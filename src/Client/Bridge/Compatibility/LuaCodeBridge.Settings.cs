using Client.Data;
using Client.Player;
using Client.Presentation;
using EngineApi.Lua;

namespace Client.Bridge;

// The settings screen, changes of scene, and memory.
public sealed partial class LuaCodeBridge
{
    [CompatibilityOnly] public static void SetSettingsQualityLevelLow() => Settings.ins?.SetQualityLevel(QualityLevel.Low);

    [CompatibilityOnly] public static void SetSettingsQualityLevelNormal() => Settings.ins?.SetQualityLevel(QualityLevel.Normal);

    [CompatibilityOnly] public static void SetSettingsQualityLevelUltimate() => Settings.ins?.SetQualityLevel(QualityLevel.Ultimate);

    /// <summary>Applies the stored volume again. The argument would only count during live voice chat, which the game doesn't have.</summary>
    [CompatibilityOnly]
    public static void SetScaleMusicVolume(float scale)
    {
        if (IsMusicOn())
        {
            SetSettingMusicVolume(Preferences.GetFloat("volume"));
        }
    }

    /// <summary>Applies the stored volume again. The argument would only count during live voice chat, which the game doesn't have.</summary>
    [CompatibilityOnly]
    public static void SetScaleEffectVolume(float scale)
    {
        if (IsSoundEffectOn())
        {
            SetSettingEffectVolume(Preferences.GetFloat("soundEffect"));
        }
    }

    [CompatibilityOnly]
    public static void ResumeMusicAndEffectVolume()
    {
        SetScaleMusicVolume(1);
        SetScaleEffectVolume(1);
    }

    // For callers in C#: scripts see neither of these two.
    [LuaHide]
    [CompatibilityOnly] public static bool IsMusicOn() => Preferences.GetInt("music_on") == 1;

    [LuaHide]
    [CompatibilityOnly] public static bool IsSoundEffectOn() => Preferences.GetInt("music_effect_on") == 1;

    [CompatibilityOnly] public static bool SettingsGetChatVoice() => Settings.ins?._chat_enable ?? false;

    /// <summary>Only stores the value: the opacity of each control comes from the layout that the player has saved.</summary>
    [CompatibilityOnly] public static void SetSettingsAlphaValue(float alpha) => Settings.ins?.SetControlOpacity(alpha);

    /// <summary>Applies the setting whether players who hold the joystick when leaving the ground must release it before they can pull it down.</summary>
    [CompatibilityOnly] public static void SettingsSyncDrop() => JoyStick.ins?.SyncDropMode();

    /// <summary>Applies the saved layout of the controls on the screen.</summary>
    [CompatibilityOnly] public static void SetJoyStickPos() => SetMovementUIMgr.ins?.SetPos();

    [CompatibilityOnly] public static void SetVSyncCount(int vSyncCount) => QualitySettings.vSyncCount = vSyncCount;

    [CompatibilityOnly] public static void SetTargetFrameRate(int targetFrameRate) => Application.targetFrameRate = targetFrameRate;

    [CompatibilityOnly] public static void LoadLevel(string name) => SceneMgr.LoadLevel(name);

    [CompatibilityOnly] public static void LoadLevelIndex(int index) => SceneMgr.LoadLevel(index);

    [CompatibilityOnly] public static void LoadLevelIndexAdditive(int index) => SceneMgr.LoadLevelAdditive(index);

    [CompatibilityOnly] public static void LoadLevelNameAdditive(string name) => SceneMgr.LoadLevelAdditive(name);

    [CompatibilityOnly] public static void GoGameLogin() => SceneMgr.LoadLevelAsync("GameLogin");

    [CompatibilityOnly] public static void GoSceneSkinGallery() => SceneMgr.LoadLevelAsync("SkinGallery");

    /// <summary>Frees unused memory in the next frame.</summary>
    [CompatibilityOnly]
    public static void ResourcesMgrTieupMmeoryWithAsync()
    {
        if (ResourcesMgr.ins != null)
        {
            ResourcesMgr.ins.HasAsyncClearTask = true;
        }
    }
}
