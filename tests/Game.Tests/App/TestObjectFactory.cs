using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Kelthorn.Profile;
using PolyType;

namespace Kelthorn.Tests.App;

/// <summary>
/// Creates objects with a value in every serialised field, so that a comparison reveals any field lost during serialisation.
/// </summary>
internal sealed class TestObjectFactory(int seed)
{
    private readonly Random random = new(seed);
    private readonly Dictionary<Type, int> useCounts = [];

    public object Create(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;

        if (type == typeof(string)) return new Guid(CreateBytes(16)) + "ğ€";
        if (type == typeof(bool)) return true;
        if (type == typeof(float)) return random.NextSingle() * 200 - 100;
        if (type == typeof(double)) return random.NextDouble() * 200 - 100;
        if (type == typeof(DateTime))
            return random.Next(5) == 0 ? DateTime.MinValue : new DateTime(random.NextInt64(1, DateTime.MaxValue.Ticks), DateTimeKind.Utc);
        if (type == typeof(TimeSpan)) return new TimeSpan(random.NextInt64(1, TimeSpan.TicksPerDay));

        if (type.IsEnum)
        {
            var values = Enum.GetValues(type);
            return values.GetValue(random.Next(values.Length))!;
        }

        if (type.IsPrimitive) return Convert.ChangeType(random.Next(1, 100), type);
        if (type.IsArray) return CreateArray(type.GetElementType()!);
        if (typeof(IEnumerable).IsAssignableFrom(type) && type.IsGenericType) return CreateCollection(type);
        return CreateObject(GetNextClass(type));
    }

    /// <summary>Returns all serialised fields of a type, including the private fields of its base classes.</summary>
    public static IEnumerable<FieldInfo> GetStoredFields(Type type)
    {
        for (var declaringType = type; declaringType is not null && declaringType != typeof(object); declaringType = declaringType.BaseType)
            foreach (var field in declaringType.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                if (!IsIgnored(field)) yield return field;
    }

    private static bool IsIgnored(FieldInfo field)
    {
        if (typeof(Delegate).IsAssignableFrom(field.FieldType)) return true;
        MemberInfo? member = field;
        bool isBacking = field.Name.StartsWith('<');
        if (isBacking)
        {
            string property = field.Name[1..field.Name.IndexOf('>')];
            member = field.DeclaringType!.GetProperty(property, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        }
        return member?.GetCustomAttribute<PropertyShapeAttribute>() is { Ignore: true };
    }

    private object CreateObject(Type type)
    {
        // Skip the constructor. Its default values could hide a field that isn't serialised.
        object instance = RuntimeHelpers.GetUninitializedObject(type);
        foreach (var field in GetStoredFields(type)) field.SetValue(instance, Create(field.FieldType));
        // The flag is serialised through a property that has no serialised field of its own.
        if (instance is ProfileData profile) profile.FlagTexture = CreateBytes(64);
        return instance;
    }

    /// <summary>Returns a concrete class that can be assigned to the given type. Repeated calls cycle through all such classes.</summary>
    private Type GetNextClass(Type type)
    {
        Type[] classes = [.. type.Assembly.GetTypes().Where(t => t.IsAssignableTo(type) && !t.IsAbstract).OrderBy(t => t.FullName, StringComparer.Ordinal)];
        Assert.That(classes, Is.Not.Empty, $"{type} has no class that can be created");
        int useCount = useCounts.GetValueOrDefault(type);
        useCounts[type] = useCount + 1;
        return classes[useCount % classes.Length];
    }

    private Array CreateArray(Type element)
    {
        var array = Array.CreateInstance(element, GetArrayLength(element));
        for (int i = 0; i < array.Length; i++) array.SetValue(Create(element), i);
        return array;
    }

    private object CreateCollection(Type type)
    {
        var arguments = type.GetGenericArguments();
        if (arguments.Length == 2)
        {
            var entries = (IDictionary)Activator.CreateInstance(typeof(Dictionary<,>).MakeGenericType(arguments))!;
            for (int i = 0; i < 3; i++) entries[Create(arguments[0])] = Create(arguments[1]);
            return entries;
        }
        var items = CreateArray(arguments[0]);
        return Activator.CreateInstance(type.IsInterface ? typeof(List<>).MakeGenericType(arguments) : type, items)!;
    }

    /// <summary>Returns the length for a test array, with room for an object of every class derived from the element type.</summary>
    private static int GetArrayLength(Type element) =>
        element.IsClass && !element.IsSealed ? Math.Max(2, element.Assembly.GetTypes().Count(t => t.IsSubclassOf(element) && !t.IsAbstract)) : 2;

    private byte[] CreateBytes(int count)
    {
        var bytes = new byte[count];
        random.NextBytes(bytes);
        return bytes;
    }
}
