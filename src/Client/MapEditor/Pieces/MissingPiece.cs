namespace Client.MapEditor;

/// <summary>Stands in for a piece that this version can't show, so that the map still contains it when it is saved.</summary>
public sealed class MissingPiece : MapObjectBase;
