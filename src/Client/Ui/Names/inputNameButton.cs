using EngineApi.UI;

namespace Client.Ui;

/// <summary>The button beside the name field that picks another random name.</summary>
public sealed class inputNameButton : ScriptBehaviour
{
    /// <summary>The object with the field.</summary>
    public GameObject? TextGameObject;

    /// <summary>Gives the player a random name, and shows it in the field.</summary>
    public void OnClickShot()
    {
        var name = PlayerNameList.SaveRandomName();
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
