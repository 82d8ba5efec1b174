namespace EngineApi;

/// <summary>Marks a public member of a component as run-time state, which is neither cloned nor set by templates.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class NotClonedAttribute : Attribute;
