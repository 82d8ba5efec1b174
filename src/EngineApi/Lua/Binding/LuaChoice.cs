namespace EngineApi.Lua;

/// <summary>Resolves overloads: by the number of arguments, and by their kinds if several overloads take as many.</summary>
internal sealed class LuaChoice
{
    private readonly string _noneFits;

    /// <summary>By the number of arguments; the last entry is for all higher ones.</summary>
    private readonly LuaForm[][] _byCount;

    public LuaChoice(LuaForm[] forms, string noneFits, int mostFurther)
    {
        _noneFits = noneFits;
        _byCount = new LuaForm[forms.Max(static form => form.Least) + 3][];
        for (var count = 0; count < _byCount.Length; count++)
        {
            _byCount[count] = [.. forms.Where(form => form.Takes(count, mostFurther))];
        }
    }

    public int Call(LuaState lua, int count)
    {
        var forms = _byCount[Math.Min(count, _byCount.Length - 1)];
        if (forms.Length == 1)
        {
            return forms[0].Call(lua, count);
        }
        return (Find(lua, forms, count, whole: true) ?? Find(lua, forms, count, whole: false) ?? throw new LuaArgumentException(_noneFits)).Call(lua, count);
    }

    private static LuaForm? Find(LuaState lua, LuaForm[] forms, int count, bool whole)
    {
        foreach (var form in forms)
        {
            if (form.Fits(lua, count, whole))
            {
                return form;
            }
        }
        return null;
    }
}
