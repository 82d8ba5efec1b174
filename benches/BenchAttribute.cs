/// <summary>
/// Marks a static method that measures once and returns the figure. After a warm-up it is run <see cref="Runs"/> times, and the best run counts, since
/// other work of the computer can only slow it down.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class BenchAttribute(string name, double goal, string unit) : Attribute
{
    public string Name { get; } = name;

    public double Goal { get; } = goal;

    public string Unit { get; } = unit;

    /// <summary>For figures where more is better: the goal is a minimum, not a maximum.</summary>
    public bool HigherIsBetter { get; init; }

    public int Runs { get; init; } = 7;
}
