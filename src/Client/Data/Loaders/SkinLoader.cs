namespace Client.Data;

/// <summary>Pieces of skins: a folder for each place of the body, in it one for each piece.</summary>
public sealed class SkinLoader : ResourceLoader<SkinLoader>
{
    public override string GetAssetPathPreName() => "Skin/";

    /// <summary>Creates a piece. Names come from other players too: null for any that has more than letters, digits and underscores.</summary>
    public GameObject? LoadPiece(string place, string id) =>
        id.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_')
            ? LoadAndInstantiate<GameObject>($"{place}/{id}", $"{place}/{id}/{id}.template", null, true)
            : null;
}
