namespace Client.Core.Older;

/// <summary>Older scripts make one before they use the texts that are kept; nothing needs it any more.</summary>
public sealed class LocalCacheMgrCtor;
