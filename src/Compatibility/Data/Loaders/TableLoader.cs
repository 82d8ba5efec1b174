namespace Client.Data;

/// <summary>Loads tables directly from the content folder. Each user creates their own loader.</summary>
public sealed class TableLoader : ResourceLoaderBase;
