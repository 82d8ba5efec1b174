using EngineApi.UI;

namespace Client.Player;

/// <summary>A figure that menus show: it stands there to be looked at and dressed, and never fights.</summary>
public abstract class PlayerBase : ScriptBehaviour
{
    public abstract void UpdateSkinColor(int skinColor);

    /// <summary>Shows it in a picture of the menus.</summary>
    public abstract void ShowCustomCameraRT(RawImage img, int width, int height);

    public abstract void DestroyPlayer();

    /// <summary>Whoever drags there turns it. Null takes the last one away.</summary>
    public abstract void SetTouchPad(GameObject? touch);

    /// <summary>Shows it from another side: 0 is its front, in degrees. Whoever drags goes on from there.</summary>
    public abstract void TurnTo(float angle);

    /// <summary>Notes a piece for a place of the body; <see cref="StartLoad"/> puts all that was noted on.</summary>
    public abstract void LoadSkinPart(string part, string id, bool isAni);

    /// <param name="isShowSpecail">With effects that are only for such moments.</param>
    public abstract void StartLoad(string skeleton, bool isShowSpecail);
}
