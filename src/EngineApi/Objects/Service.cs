namespace EngineApi;

/// <summary>
/// Charges the time of a loop over the scene's objects to the plug-ins that have created them, as for their own calls. Plug-ins without any time left
/// are soon ended. Dispose it after the loop.
/// </summary>
internal ref struct Service
{
    private Stranger? _payer;

    /// <summary>Like <see cref="GoTo"/>, but false if the plug-in has no time left.</summary>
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
