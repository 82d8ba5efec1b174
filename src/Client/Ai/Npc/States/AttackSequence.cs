namespace Client.Ai;

/// <summary>Goes through a list of attacks, once or again and again.</summary>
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
