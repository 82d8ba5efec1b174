namespace Client.Ui;

/// <summary>The mean length of the rows shown so far, as an estimate for the others.</summary>
internal struct AverageLength
{
    private double _total;
    private int _count;

    public readonly float Value => _count == 0 ? 0 : (float)(_total / _count);

    public void Add(float length) => (_total, _count) = (_total + length, _count + 1);
}
