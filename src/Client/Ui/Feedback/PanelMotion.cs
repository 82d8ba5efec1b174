using Client.Core;

namespace Client.Ui;

/// <summary>Before a panel closes, plays the <see cref="EntranceAnimation"/> of each object in it backwards.</summary>
public sealed class PanelMotion : ScriptBehaviour
{
    private const float LeavingDuration = 0.14f;

    /// <summary>Disables the panel's controls at once, and calls back when its objects have left.</summary>
    public void PlayExit(VoidFuncVoid? done)
    {
        this.FetchComponent<CanvasGroup>().interactable = false;
        foreach (var part in GetComponentsInChildren<EntranceAnimation>())
        {
            part.PlayExit();
        }
        Tween.To(static () => 0, static _ => { }, 1, LeavingDuration).SetTarget(this).SetUnscaled().OnComplete(() => done?.Invoke());
    }
}
