namespace Client.MapEditor;

/// <summary>A tool of the editor. Positions are in world space.</summary>
internal interface IEditorTool
{
    void Press(Vector3 position);

    void Drag(Vector3 position);
}
