using Client.Core;
using Client.Data;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>The button that leads back to the hub. In a lobby the player is asked first.</summary>
[RequireComponent(typeof(Button))]
public sealed class backToLogin : SceneSingleton<backToLogin>
{
    public void OnClickShot()
    {
        if (ConfirmQuitLobby.ins is null)
        {
            SceneMgr.LoadLevel("GameLogin");
        }
        else
        {
            ConfirmQuitLobby.Quit();
        }
    }

    public void SetVisible(bool visible) => gameObject.SetActive(visible);

    protected override void Start() => GetComponent<Button>()!.onClick?.AddListener(OnClickShot);
}
