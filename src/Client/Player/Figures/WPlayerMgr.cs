using System.Globalization;
using Client.Data;
using EngineApi.UI;

namespace Client.Player;

/// <summary>Manages the figures of the menus, which scripts know by their ids. Calls for a figure that doesn't exist do nothing.</summary>
public sealed class WPlayerMgr
{
    private const string MainBone = "Bip01";

    private static readonly Dictionary<long, PlayerBase> s_figures = [];
    private static readonly Dictionary<long, (RectTransform Label, RectTransform Canvas, Camera? Camera, Transform Bone)> s_labels = [];

    private static long s_lastId = 1;

    /// <param name="offset">How far to the side the figure stands.</param>
    /// <param name="touch">The area in which dragging turns it.</param>
    public static long WCreatePlayer(int skinColor, string skeleton, int layer, float offset, GameObject? touch)
    {
        var id = ++s_lastId;
        var figure = new GameObject(id.ToString(CultureInfo.InvariantCulture))
        { transform = { localPosition = new Vector3(offset, 0, 0) } }.AddComponent<D3Player>();
        (figure.Layer, figure.Skeleton) = (layer, skeleton);
        figure.CreatePhysics(skinColor);
        figure.SetTouchPad(touch);
        s_figures[id] = figure;
        return id;
    }

    /// <param name="isAni">Has no effect.</param>
    public static void SetSkinData(long id, string part, string resId, bool isAni) => GetPlayerBase(id)?.LoadSkinPart(part, resId, isAni);

    public static void StartDress(long id, string skeleton, bool showsEffects) => GetPlayerBase(id)?.StartLoad(skeleton, showsEffects);

    public static void UpdatePlayerSkinColor(long id, int skinColor) => GetPlayerBase(id)?.UpdateSkinColor(skinColor);

    public static void UpdatePlayerTouch(long id, GameObject? touch) => GetPlayerBase(id)?.SetTouchPad(touch);

    public static void ShowCustomCameraRT(long id, RawImage image, int width, int height) => GetPlayerBase(id)?.ShowCustomCameraRT(image, width, height);

    public static void ReleasePlayer(long id)
    {
        GetPlayerBase(id)?.DestroyPlayer();
        s_figures.Remove(id);
        s_labels.Remove(id);
    }

    public static PlayerBase? GetPlayerBase(long playerId) => s_figures.GetValueOrDefault(playerId).Alive();

    public static void SetPlayerParent(long id, GameObject? parent)
    {
        if (parent != null)
        {
            GetPlayerBase(id)?.transform.SetParent(parent.transform, false);
        }
    }

    /// <summary>Plays an animation.</summary>
    /// <param name="time_offset">Where it starts: 0 at its beginning, 1 at its end.</param>
    public static void SetPlayerAct(long id, string name, float time_offset) =>
        GetPlayerBase(id)?.GetComponentInChildren<Animator>()?.Play(name, -1, time_offset);

    public static Material? GetMaterialBySkinColor(int skinColor) => ConfigLoader.ins?.GetConfig<ConfigPlayerMaterial>()?.GetMaterial(skinColor);

    /// <summary>Puts a label, such as a name, on a figure's hip, not its head; <see cref="UpdtatePlayerHeadPos"/> makes the label follow.</summary>
    public static void BeginUpdtatePlayerHeadPos(long id, GameObject? ctrl)
    {
        if (ctrl != null && ctrl.transform is RectTransform label && ctrl.transform.root.GetComponent<Canvas>() is { } canvas
            && GetPlayerBase(id) is { } figure && figure.transform.childCount > 0 && figure.transform.GetChild(0).Find(MainBone) is { } bone)
        {
            s_labels[id] = (label, (RectTransform)canvas.transform, canvas.worldCamera, bone);
            UpdtatePlayerHeadPos(id);
        }
    }

    public static void UpdtatePlayerHeadPos(long id)
    {
        if (s_labels.TryGetValue(id, out var entry) && entry.Bone != null && entry.Label != null && entry.Canvas != null && Camera.main is { } view
            && RectTransformUtility.ScreenPointToLocalPointInRectangle(
                entry.Canvas, view.WorldToScreenPoint(entry.Bone.position), entry.Camera, out var position))
        {
            entry.Label.anchoredPosition = position;
        }
    }
}
