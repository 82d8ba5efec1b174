using EngineApi.UI;

namespace Client.Player;

/// <summary>A figure for the menus, which can be looked at and dressed, but never fights.</summary>
public abstract class PlayerBase : ScriptBehaviour
{
    public abstract void UpdateSkinColor(int skinColor);

    /// <summary>Renders the figure into an image of a menu.</summary>
    public abstract void ShowCustomCameraRT(RawImage img, int width, int height);

    public abstract void DestroyPlayer();

    /// <summary>Sets the area in which dragging turns the figure. Null restores the previous one.</summary>
    public abstract void SetTouchPad(GameObject? touch);

    /// <summary>Turns a figure that has a touch pad; 0 degrees shows its front. Dragging continues from there.</summary>
    public abstract void TurnTo(float angle);

    /// <summary>Selects what a body part wears; <see cref="StartLoad"/> then puts on all that was selected.</summary>
    /// <param name="isAni">Has no effect.</param>
    public abstract void LoadSkinPart(string part, string id, bool isAni);

    /// <param name="skeleton">The name of the skeleton's template; empty for the default one.</param>
    /// <param name="isShowSpecail">Whether the outfit shows its effects and plays its animations.</param>
    public abstract void StartLoad(string skeleton, bool isShowSpecail);
}
