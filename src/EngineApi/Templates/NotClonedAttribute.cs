namespace EngineApi;

/// <summary>Marks a public member of a component that is neither cloned nor set by templates, such as run-time state.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class NotClonedAttribute : Attribute;
