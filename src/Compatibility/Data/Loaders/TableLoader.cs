namespace Client.Data;

/// <summary>Loads tables directly from the content folder. It has no shared instance, unlike other loaders: each caller creates one.</summary>
public sealed class TableLoader : ResourceLoaderBase;
