using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Kelthorn.Profile;
using PolyType;

namespace Kelthorn.Tests.App;

/// <summary>Makes objects in which every stored member has a value, so that one that gets lost on the way to bytes and back is noticed.</summary>
internal sealed class Filler(int seed)
{
    private readonly Random random = new(seed);
    private readonly Dictionary<Type, int> kindsUsed = [];

    public object Make(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string)) return new Guid(Bytes(16)) + "ğ€";
        if (type == typeof(bool)) return true;
        if (type == typeof(float)) return random.NextSingle() * 200 - 100;
        if (type == typeof(double)) return random.NextDouble() * 200 - 100;
        if (type == typeof(DateTime)) return random.Next(5) == 0 ? DateTime.MinValue : new DateTime(random.NextInt64(1, DateTime.MaxValue.Ticks), DateTimeKind.Utc);
        if (type == typeof(TimeSpan)) return new TimeSpan(random.NextInt64(1, TimeSpan.TicksPerDay));
        if (type.IsEnum) return Enum.GetValues(type) is var values ? values.GetValue(random.Next(values.Length))! : 0;
        if (type.IsPrimitive) return Convert.ChangeType(random.Next(1, 100), type);
        if (type.IsArray) return MakeArray(type.GetElementType()!);
        if (typeof(IEnumerable).IsAssignableFrom(type) && type.IsGenericType) return MakeCollection(type);
        return MakeObject(KindOf(type));
    }

    /// <summary>All stored fields, private ones of base classes too.</summary>
    public static IEnumerable<FieldInfo> Fields(Type type)
    {
        for (var at = type; at is not null && at != typeof(object); at = at.BaseType)
            foreach (var field in at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                if (!IsLeftOut(field)) yield return field;
    }

    private static bool IsLeftOut(FieldInfo field)
    {
        if (typeof(Delegate).IsAssignableFrom(field.FieldType)) return true;
        bool isBacking = field.Name.StartsWith('<');
        MemberInfo? member = isBacking ? field.DeclaringType!.GetProperty(field.Name[1..field.Name.IndexOf('>')], BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic) : field;
        return member?.GetCustomAttribute<PropertyShapeAttribute>() is { Ignore: true };
    }

    private object MakeObject(Type type)
    {
        // No constructor: what it sets would hide a member that is not stored.
        object it = RuntimeHelpers.GetUninitializedObject(type);
        foreach (var field in Fields(type)) field.SetValue(it, Make(field.FieldType));
        // Stored by a property whose field is none of the record's.
        if (it is ProfileData profile) profile.FlagTexture = Bytes(64);
        return it;
    }

    /// <summary>Each class below a base class in turn.</summary>
    private Type KindOf(Type type)
    {
        Type[] kinds = [.. type.Assembly.GetTypes().Where(t => t.IsAssignableTo(type) && !t.IsAbstract).OrderBy(t => t.FullName, StringComparer.Ordinal)];
        Assert.That(kinds, Is.Not.Empty, $"{type} has no class that could be made");
        int used = kindsUsed.GetValueOrDefault(type);
        kindsUsed[type] = used + 1;
        return kinds[used % kinds.Length];
    }

    private Array MakeArray(Type element)
    {
        var array = Array.CreateInstance(element, CountOf(element));
        for (int i = 0; i < array.Length; i++) array.SetValue(Make(element), i);
        return array;
    }

    private object MakeCollection(Type type)
    {
        var arguments = type.GetGenericArguments();
        if (arguments.Length == 2)
        {
            var entries = (IDictionary)Activator.CreateInstance(typeof(Dictionary<,>).MakeGenericType(arguments))!;
            for (int i = 0; i < 3; i++) entries[Make(arguments[0])] = Make(arguments[1]);
            return entries;
        }
        var items = MakeArray(arguments[0]);
        return Activator.CreateInstance(type.IsInterface ? typeof(List<>).MakeGenericType(arguments) : type, items)!;
    }

    /// <summary>Room for every class below a base class.</summary>
    private static int CountOf(Type element) =>
        element.IsClass && !element.IsSealed ? Math.Max(2, element.Assembly.GetTypes().Count(t => t.IsSubclassOf(element) && !t.IsAbstract)) : 2;

    private byte[] Bytes(int count)
    {
        var bytes = new byte[count];
        random.NextBytes(bytes);
        return bytes;
    }
}
