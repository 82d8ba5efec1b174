namespace Client.MapEditor;

/// <summary>What can be in the player's hand. Places are points of the world.</summary>
internal interface IEditorTool
{
    void Press(Vector3 place);

    void Drag(Vector3 place);
}
