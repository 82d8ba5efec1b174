namespace Client;

/// <summary>
/// Marks a member that the game itself doesn't use, only foreign scripts. Whole types of that kind live in the project <c>Compatibility</c>, and
/// <c>CompatibilityTests</c> keeps both up to date.
/// </summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class CompatibilityOnlyAttribute : Attribute;
