namespace Client;

/// <summary>
/// No part of the game uses this member: it is there for scripts of others. Whole types of that kind live in the project <c>Compatibility</c>, and
/// <c>CompatibilityTests</c> keeps both up to date.
/// </summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class CompatibilityOnlyAttribute : Attribute;
