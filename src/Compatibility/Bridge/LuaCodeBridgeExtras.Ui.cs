using Client.Core;
using Client.Data;
using Client.Presentation;
using Client.Sdk;
using Client.Ui;

namespace Client.Bridge;

// Helpers for the scripts' screens: tap areas, sounds, videos, effects, and the children of objects.
public static partial class LuaCodeBridgeExtras
{
    public static void UnRegisterAreaClick(int id) => AreaClick.Ins.CancelCheck(id);

    /// <summary>Puts an element beside a position on the screen.</summary>
    public static void BuildNewPos(Transform transf, Vector3 targetPos, Vector3 offset) => AreaClick.BuildNewPos(transf, targetPos, offset);

    /// <summary>Only stores the description of a sound: nothing plays it.</summary>
    public static void RegisterSingletonAudio(string sAudioClipPath, string sAudioClipName, float fDelay) =>
        AudioMgr.RegisterSingletonAudio(sAudioClipPath, sAudioClipName, fDelay);

    /// <summary>Plays a video on top of everything. The player can't skip it.</summary>
    public static void PlayVideo(string? videoName)
    {
        if (!string.IsNullOrEmpty(videoName) && VideoController.FindVideo(videoName) is { } path)
        {
            VideoScreen.Show(path, canLeave: false);
        }
    }

    public static void GameObjectDestroy(GameObject? obj) => Object.Destroy(obj);

    public static bool TransformDestroyFirstChild(Transform? obj) => obj.DestroyFirstChild();

    public static bool TransformDestroyChild(Transform? obj, int index) => obj.DestroyChild(index);

    public static Transform? TransformTryGetChild(Transform? obj, int index) => obj.TryGetChild(index);

    /// <param name="uniform">Resets the local position and scale.</param>
    public static GameObject? CreateEffect(string folder, string effectPath, Transform parent, bool uniform)
    {
        var effect = EffectsLoader.ins?.LoadAndInstantiate<GameObject>(folder, effectPath);
        if (effect == null)
        {
            return null;
        }
        effect.transform.SetParent(parent);
        if (uniform)
        {
            effect.transform.localPosition = Vector3.zero;
            effect.transform.localScale = Vector3.one;
        }
        return effect;
    }

    /// <summary>Seconds; 0 when the animator has no clip of that name.</summary>
    public static float GetClipLength(Animator? animator, string? clipName) =>
        animator == null ? 0 : animator.controller?.animationClips.FirstOrDefault(clip => clip.name == clipName)?.length ?? 0;
}
