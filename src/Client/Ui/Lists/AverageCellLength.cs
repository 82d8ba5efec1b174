namespace Client.Ui;

/// <summary>The mean height of the rows shown so far, or the mean width of columns in a horizontal list: an estimate for those not shown yet.</summary>
internal struct AverageCellLength
{
    private double _total;
    private int _count;

    public readonly float Value => _count == 0 ? 0 : (float)(_total / _count);

    public void Add(float length) => (_total, _count) = (_total + length, _count + 1);
}
