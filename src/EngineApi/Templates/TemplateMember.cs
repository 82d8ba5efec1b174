using System.Reflection;

namespace EngineApi;

/// <summary>A public member of a component or record, which templates can set and clones take over.</summary>
internal abstract class TemplateMember(string name, Type type)
{
    public string name { get; } = name;

    public Type type { get; } = type;

    /// <summary>False for a property without a getter: a short form for templates, which clones don't need.</summary>
    public virtual bool isReadable => true;

    /// <summary>Whether clones get the value as it is: a struct or a string. Objects that a struct refers to aren't replaced by their copies.</summary>
    public bool isValue { get; } = type.IsValueType || type == typeof(string);

    /// <summary>Calls the accessors of a property directly, which is faster than reflection. Members of structs need reflection.</summary>
    public static TemplateMember Of(PropertyInfo property) =>
        property.DeclaringType!.IsValueType ? new ReflectionMember(property) : new PropertyMember(property);

    public static TemplateMember Of(FieldInfo field) => new ReflectionMember(field);

    public abstract object? Get(object owner);

    public abstract void Set(object owner, object? value);

    public virtual void Copy(object from, object to) => Set(to, Get(from));

    private sealed class ReflectionMember : TemplateMember
    {
        private readonly Func<object, object?>? _get;
        private readonly Action<object, object?> _set;

        public ReflectionMember(FieldInfo field)
            : base(field.Name, field.FieldType) => (_get, _set) = (field.GetValue, field.SetValue);

        public ReflectionMember(PropertyInfo property)
            : base(property.Name, property.PropertyType) => (_get, _set) = (property.GetMethod is null ? null : property.GetValue, property.SetValue);

        public override bool isReadable => _get is not null;

        public override object? Get(object owner) => _get!(owner);

        public override void Set(object owner, object? value) => _set(owner, value);
    }

    /// <summary>Most members are never used, so the delegates for each are only created at its first use.</summary>
    private sealed class PropertyMember(PropertyInfo property) : TemplateMember(property.Name, property.PropertyType)
    {
        private TemplateMember? _typedMember;

        public override bool isReadable { get; } = property.GetMethod is not null;

        private TemplateMember TypedMember => _typedMember ??= (TemplateMember)Activator.CreateInstance(
            typeof(TemplateMember<,>).MakeGenericType(property.DeclaringType!, property.PropertyType),
            property.Name,
            property.GetMethod?.CreateDelegate(typeof(Func<,>).MakeGenericType(property.DeclaringType!, property.PropertyType)),
            property.SetMethod!.CreateDelegate(typeof(Action<,>).MakeGenericType(property.DeclaringType!, property.PropertyType)))!;

        public override object? Get(object owner) => TypedMember.Get(owner);

        public override void Set(object owner, object? value)
        {
            try
            {
                TypedMember.Set(owner, value);
            }
            catch (Exception e)
            {
                // Reflection throws the same, and callers report it as an error in the template.
                throw new TargetInvocationException(e);
            }
        }

        public override void Copy(object from, object to) => TypedMember.Copy(from, to);
    }
}

/// <summary>A member that is read and written by typed delegates, so that copying values needs no allocation.</summary>
internal sealed class TemplateMember<TOwner, TValue>(string name, Func<TOwner, TValue>? get, Action<TOwner, TValue> set)
    : TemplateMember(name, typeof(TValue))
{
    public override bool isReadable => get is not null;

    public override object? Get(object owner) => get!((TOwner)owner);

    public override void Set(object owner, object? value) => set((TOwner)owner, (TValue)value!);

    public override void Copy(object from, object to) => set((TOwner)to, get!((TOwner)from));
}
