namespace EngineApi;

/// <summary>On a public member of a component: run-time state, neither copied nor set by templates.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class NotCopied : Attribute;
