using Client.Data;
using Client.Player;
using Client.Presentation;
using EngineApi.Lua;

namespace Client.Bridge;

// The settings screen, changes of scene, and memory.
public static partial class LuaCodeBridgeExtras
{
    public static void SetSettingsQualityLevelLow() => Settings.ins?.SetQualityLevel(QualityLevel.Low);

    public static void SetSettingsQualityLevelNormal() => Settings.ins?.SetQualityLevel(QualityLevel.Normal);

    public static void SetSettingsQualityLevelUltimate() => Settings.ins?.SetQualityLevel(QualityLevel.Ultimate);

    /// <summary>Applies the stored volume again. The argument would only count during live voice chat, which the game doesn't have.</summary>
    public static void SetScaleMusicVolume(float scale)
    {
        if (IsMusicOn())
        {
            LuaCodeBridge.SetSettingMusicVolume(Preferences.GetFloat("volume"));
        }
    }

    /// <summary>Applies the stored volume again. The argument would only count during live voice chat, which the game doesn't have.</summary>
    public static void SetScaleEffectVolume(float scale)
    {
        if (IsSoundEffectOn())
        {
            LuaCodeBridge.SetSettingEffectVolume(Preferences.GetFloat("soundEffect"));
        }
    }

    public static void ResumeMusicAndEffectVolume()
    {
        SetScaleMusicVolume(1);
        SetScaleEffectVolume(1);
    }

    // For callers in C#: scripts see neither of these two.
    [LuaHide]
    public static bool IsMusicOn() => Preferences.GetInt("music_on") == 1;

    [LuaHide]
    public static bool IsSoundEffectOn() => Preferences.GetInt("music_effect_on") == 1;

    public static bool SettingsGetChatVoice() => Settings.ins?._chat_enable ?? false;

    /// <summary>Only stores the value: the opacity of each control comes from the layout that the player has saved.</summary>
    public static void SetSettingsAlphaValue(float alpha) => Settings.ins?.SetControlOpacity(alpha);

    /// <summary>Applies the setting whether players who hold the joystick when leaving the ground must release it before they can pull it down.</summary>
    public static void SettingsSyncDrop() => JoyStick.ins?.SyncDropMode();

    /// <summary>Applies the saved layout of the controls on the screen.</summary>
    public static void SetJoyStickPos() => SetMovementUIMgr.ins?.SetPos();

    public static void SetVSyncCount(int vSyncCount) => QualitySettings.vSyncCount = vSyncCount;

    public static void SetTargetFrameRate(int targetFrameRate) => Application.targetFrameRate = targetFrameRate;

    public static void LoadLevel(string name) => SceneMgr.LoadLevel(name);

    public static void LoadLevelIndex(int index) => SceneMgr.LoadLevel(index);

    public static void LoadLevelIndexAdditive(int index) => SceneMgr.LoadLevelAdditive(index);

    public static void LoadLevelNameAdditive(string name) => SceneMgr.LoadLevelAdditive(name);

    public static void GoGameLogin() => SceneMgr.LoadLevelAsync("GameLogin");

    public static void GoSceneSkinGallery() => SceneMgr.LoadLevelAsync("SkinGallery");

    /// <summary>Frees unused memory in the next frame.</summary>
    public static void ResourcesMgrTieupMmeoryWithAsync()
    {
        if (ResourcesMgr.ins != null)
        {
            ResourcesMgr.ins.HasAsyncClearTask = true;
        }
    }
}
