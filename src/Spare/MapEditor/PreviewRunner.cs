using Client.Core;

namespace Client.MapEditor;

/// <summary>Ends a trial of a map together with its fighter.</summary>
public sealed class PreviewRunner : ScriptBehaviour
{
    [NotCopied] public GameObject? player;

    protected override void Start() => GameSpeed.Renew();

    protected override void OnDestroy() => Destroy(player);
}
