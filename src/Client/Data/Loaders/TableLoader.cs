namespace Client.Data;

/// <summary>Tables that lie right in the content folder; each user makes his own loader.</summary>
public sealed class TableLoader : ResourceLoaderBase;
