namespace Client.Data;

/// <summary>Loads skin parts: there is a folder for each body part, and in it one for each skin part.</summary>
public sealed class SkinLoader : ResourceLoader<SkinLoader>
{
    public override string GetAssetPathPreName() => "Skin/";

    /// <summary>Creates a skin part; null if the id, which may come from another player, has other characters than letters, digits and underscores.</summary>
    public GameObject? LoadSkinPart(string slot, string id) =>
        id.All(static character => char.IsAsciiLetterOrDigit(character) || character == '_')
            ? LoadAndInstantiate<GameObject>($"{slot}/{id}", $"{slot}/{id}/{id}.template", world_position_stay: true)
            : null;
}
