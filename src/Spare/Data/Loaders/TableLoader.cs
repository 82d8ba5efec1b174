namespace Client.Data;

/// <summary>Tables that lie right in the content folder; each user makes a loader of their own.</summary>
public sealed class TableLoader : ResourceLoaderBase;
