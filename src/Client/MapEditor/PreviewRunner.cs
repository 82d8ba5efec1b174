namespace Client.MapEditor;

/// <summary>Ends a trial of a map together with its fighter.</summary>
[Spare]
public sealed class PreviewRunner : ScriptBehaviour
{
    [NotCopied] public GameObject? player;

    protected override void Start() => Time.timeScale = 1;

    protected override void OnDestroy() => Destroy(player);
}
