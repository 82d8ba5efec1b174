using EngineApi.UI;

namespace Client.Weapons;

/// <summary>Releasing an on-screen joystick on this button cancels the shot or the throw.</summary>
public sealed class BtnCancelFire : ScriptBehaviour
{
    private const float HighlightScale = 1.11f;

    public Image? mImgCancelFire;

    /// <summary>The color while the finger is on the button, and otherwise.</summary>
    public Color colorHigh = Color.white;
    public Color colorShow = new(1, 1, 1, 0.5f);

    /// <summary>Shown while the finger is on the button.</summary>
    public GameObject? cancelFireAni;

    public void SetVisible(bool visible)
    {
        if (gameObject.activeSelf != visible)
        {
            gameObject.SetActive(visible);
            Highlight(false);
        }
    }

    public void SetCancelFireAniVisible(bool visible) => cancelFireAni.Alive()?.SetActive(visible);

    public void SetAnchorPosition(Vector2 anchor)
    {
        if (mImgCancelFire != null)
        {
            mImgCancelFire.rectTransform.anchoredPosition = anchor;
        }
    }

    /// <summary>True if the finger is on the button, which then lights up.</summary>
    public bool CheckIfTouch(Vector2 screenPoint, Camera? camera)
    {
        var isTouched = gameObject.activeInHierarchy && mImgCancelFire != null
            && RectTransformUtility.RectangleContainsScreenPoint(mImgCancelFire.rectTransform, screenPoint, camera);
        Highlight(isTouched);
        return isTouched;
    }

    protected override void Awake() => Highlight(false);

    private void Highlight(bool isTouched)
    {
        if (mImgCancelFire != null)
        {
            mImgCancelFire.color = isTouched ? colorHigh : colorShow;
            mImgCancelFire.transform.localScale = Vector3.one * (isTouched ? HighlightScale : 1);
        }
        SetCancelFireAniVisible(isTouched);
    }
}
