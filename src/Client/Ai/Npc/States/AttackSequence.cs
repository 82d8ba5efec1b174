namespace Client.Ai;

/// <summary>Steps through a list of attacks, once or in a loop.</summary>
internal struct AttackSequence(int count, bool isLoop)
{
    public int Index { get; private set; }

    public readonly bool IsOver => Index >= count;

    public void Advance()
    {
        Index++;
        if (isLoop && IsOver)
        {
            Index = 0;
        }
    }
}
