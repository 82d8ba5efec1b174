using Client.Core;

namespace Client.Ui;

/// <summary>Before the panel closes, animates out all its objects with an <see cref="Entrance"/>, which works both ways.</summary>
public sealed class PanelMotion : ScriptBehaviour
{
    private const float LeavingDuration = 0.14f;

    /// <summary>Disables the panel's controls at once, and calls back when its objects have left.</summary>
    public void Leave(VoidFuncVoid? done)
    {
        this.FetchComponent<CanvasGroup>().interactable = false;
        foreach (var part in GetComponentsInChildren<Entrance>())
        {
            part.Leave();
        }
        Tween.To(static () => 0, static _ => { }, 1, LeavingDuration).SetTarget(this).SetUnscaled().OnComplete(() => done?.Invoke());
    }
}
