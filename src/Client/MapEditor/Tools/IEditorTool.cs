namespace Client.MapEditor;

/// <summary>A tool of the editor. Places are points in the world.</summary>
internal interface IEditorTool
{
    void Press(Vector3 position);

    void Drag(Vector3 position);
}
