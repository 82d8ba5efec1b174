using EngineApi.UI;

namespace Client.Ui;

/// <summary>Beside the field for the player's name: draws another one.</summary>
public sealed class inputNameButton : ScriptBehaviour
{
    /// <summary>The object with the field.</summary>
    public GameObject? TextGameObject;

    public void OnClickShot()
    {
        var name = PlayerNameList.Draw();
        if (TextGameObject != null && TextGameObject.GetComponent<InputField>() is { } field)
        {
            field.text = name;
        }
        Debug.Log("name is " + name);
    }

    protected override void Start()
    {
        if (string.IsNullOrEmpty(Preferences.GetString(PlayerNameList.Key)))
        {
            OnClickShot();
            Preferences.Save();
        }
    }
}
