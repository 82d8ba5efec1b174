namespace Client.Core.Legacy;

/// <summary>Hides what only the authors of a scene should see.</summary>
public sealed class DisableIfNotEditor : ScriptBehaviour
{
    protected override void Awake() => gameObject.SetActive(false);
}
