using Client.Core;

namespace Client.MapEditor;

/// <summary>Runs the test of a map, and destroys its fighter at the end.</summary>
public sealed class PreviewRunner : ScriptBehaviour
{
    [NotCopied] public GameObject? player;

    protected override void Start() => GameSpeed.Renew();

    protected override void OnDestroy() => Destroy(player);
}
