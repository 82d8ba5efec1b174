namespace Client.Data;

/// <summary>An example of a loader: it only needs to name its folder.</summary>
public sealed class ExampleLoader : ResourceLoader<ExampleLoader>
{
    public override string GetAssetPathPreName() => "Example/";
}
