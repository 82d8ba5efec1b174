using Client.Core;

namespace Client.MapEditor;

/// <summary>Resets the speed of the game when the test of a map begins.</summary>
public sealed class PreviewRunner : ScriptBehaviour
{
    [NotCloned] public GameObject? player;

    protected override void Start() => GameSpeed.ResetForScene();

    protected override void OnDestroy() => Destroy(player);
}
