namespace Client.Core.Legacy;

/// <summary>Does nothing. Older code creates one before it uses stored texts.</summary>
public sealed class LocalCacheMgrCtor;
