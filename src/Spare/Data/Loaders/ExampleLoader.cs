namespace Client.Data;

/// <summary>Shows all that a loader needs: its folder.</summary>
public sealed class ExampleLoader : ResourceLoader<ExampleLoader>
{
    public override string GetAssetPathPreName() => "Example/";
}
