namespace Client.Ui;

/// <summary>The mean length of the rows shown so far, as an estimate for the others.</summary>
internal struct AverageLength
{
    private double _sum;
    private int _count;

    public readonly float Value => _count == 0 ? 0 : (float)(_sum / _count);

    public void Add(float length) => (_sum, _count) = (_sum + length, _count + 1);
}
