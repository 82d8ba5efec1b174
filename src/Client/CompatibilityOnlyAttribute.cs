namespace Client;

/// <summary>
/// Marks a member that the game itself doesn't use, only foreign scripts. Whole types of that kind are in the project <c>Compatibility</c>.
/// <c>CompatibilityTests</c> reports what is in the wrong place.
/// </summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class CompatibilityOnlyAttribute : Attribute;
