namespace EngineApi;

/// <summary>
/// Whom the engine works for in a loop over the scene's objects. Strangers pay with their time for what they have left there, as for their own
/// calls; whoever has none left is ended soon. Dispose it behind the loop.
/// </summary>
internal ref struct Service
{
    private Stranger? _payer;

    /// <summary>The same, and false for those who can't pay.</summary>
    public bool MayGoTo(Stranger? payer)
    {
        GoTo(payer);
        return payer?.HasTime() ?? true;
    }

    public void GoTo(Stranger? payer)
    {
        if (!ReferenceEquals(payer, _payer))
        {
            _payer?.EndService();
            _payer = payer;
            payer?.BeginService();
        }
    }

    public void Dispose() => GoTo(null);
}
