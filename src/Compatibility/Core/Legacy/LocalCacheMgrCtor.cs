namespace Client.Core.Legacy;

/// <summary>Does nothing. Older scripts create one before they use stored texts.</summary>
public sealed class LocalCacheMgrCtor;
