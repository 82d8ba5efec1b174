using System.Globalization;
using Client.Data;
using EngineApi.UI;

namespace Client.Player;

/// <summary>Manages the figures of the menus, which scripts know by their ids. Calls for a figure that doesn't exist do nothing.</summary>
public sealed class WPlayerMgr
{
    private static readonly Dictionary<long, PlayerBase> s_figures = [];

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

    public static void ShowCustomCameraRT(long id, RawImage image, int width, int height) => GetPlayerBase(id)?.ShowCustomCameraRT(image, width, height);

    public static void ReleasePlayer(long id)
    {
        GetPlayerBase(id)?.DestroyPlayer();
        s_figures.Remove(id);
    }

    public static PlayerBase? GetPlayerBase(long playerId) => s_figures.GetValueOrDefault(playerId).Alive();

    /// <summary>Plays an animation.</summary>
    /// <param name="time_offset">Where it starts: 0 at its beginning, 1 at its end.</param>
    public static void SetPlayerAct(long id, string name, float time_offset) =>
        GetPlayerBase(id)?.GetComponentInChildren<Animator>()?.Play(name, -1, time_offset);

    public static Material? GetMaterialBySkinColor(int skinColor) => ConfigLoader.ins?.GetConfig<ConfigPlayerMaterial>()?.GetMaterial(skinColor);
}
