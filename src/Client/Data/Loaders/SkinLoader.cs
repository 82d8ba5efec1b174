namespace Client.Data;

/// <summary>Pieces of skins: a folder for each place of the body, in it one for each piece.</summary>
public sealed class SkinLoader : ResourceLoader<SkinLoader>
{
    public override string GetAssetPathPreName() => "Skin/";

    /// <summary>Creates a piece. Names come from other players too: null for any that has more than letters, digits and underscores.</summary>
    public GameObject? LoadSkinPart(string slot, string id) =>
        id.All(static character => char.IsAsciiLetterOrDigit(character) || character == '_')
            ? LoadAndInstantiate<GameObject>($"{slot}/{id}", $"{slot}/{id}/{id}.template", null, true)
            : null;
}
