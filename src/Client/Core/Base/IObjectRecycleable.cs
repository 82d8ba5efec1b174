namespace Base;

/// <summary>An object that <see cref="ObjectPool{T}"/> can pool.</summary>
public interface IObjectRecycleable
{
    /// <summary>Runs each time the pool hands the object out.</summary>
    void ctor();

    /// <summary>Runs each time the object returns to the pool.</summary>
    void dtor();

    /// <summary>True while the object is handed out; the pool sets it.</summary>
    bool HasAlloced { get; set; }

    /// <summary>An object given back is kept while the pool holds no more than this.</summary>
    int MaxPoolNum { get; }
}
