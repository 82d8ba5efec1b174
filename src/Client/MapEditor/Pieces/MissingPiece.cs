namespace Client.MapEditor;

/// <summary>Keeps the place of a piece that this version can't show, so that the map still has it when it is saved.</summary>
public sealed class MissingPiece : MapObjectBase;
