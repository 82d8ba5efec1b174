using Client.Core;

namespace Client.Ui;

/// <summary>On a panel: lets everything on it with an <see cref="Entrance"/> leave before the panel goes.</summary>
public sealed class PanelMotion : ScriptBehaviour
{
    private const float LeavingTime = 0.14f;

    /// <summary>Nothing on the panel can be pressed any more; then it calls back.</summary>
    public void Leave(VoidFuncVoid? done)
    {
        this.FetchComponent<CanvasGroup>().interactable = false;
        foreach (var part in GetComponentsInChildren<Entrance>())
        {
            part.Leave();
        }
        Tween.To(static () => 0, static _ => { }, 1, LeavingTime).SetTarget(this).SetUnscaled().OnComplete(() => done?.Invoke());
    }
}
