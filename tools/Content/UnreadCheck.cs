using System.Reflection;
using System.Text.Json.Serialization;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Developer;

namespace Kelthorn.Tools.Content;

/// <summary>Finds settings that no code reads. Changing them would have no effect.</summary>
public sealed class UnreadCheck(string content) : ICheck
{
    private const BindingFlags AllDeclared =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    public string Name => "unread settings";

    public IEnumerable<Problem> Problems()
    {
        var filesByType = new Dictionary<Type, string>();
        var files = new[] { "Settings", "Config" }
            .SelectMany(folder => Directory.GetFiles(Path.Combine(content, folder), "*.json", SearchOption.AllDirectories))
            .Order(StringComparer.Ordinal);

        foreach (string file in files)
        {
            string path = Path.GetRelativePath(content, file).Replace('\\', '/');
            if (ContentFiles.TypeOf(path[..^".json".Length]) is { } type)
                CollectRecords(type, $"content/{path}", filesByType);
        }

        return FindUnread(filesByType.Keys, WithReferences(typeof(DeveloperApplication).Assembly)).Select(setting => new Problem(
            filesByType[setting.ReflectedType!], $"nothing reads {setting.ReflectedType!.Name}.{setting.Name}: use it or remove it"));
    }

    /// <summary>
    /// Returns the settings that no code reads. Compiler-generated code that reads or prints whole records doesn't count.
    /// </summary>
    /// <param name="records">Types of the records that contain the settings.</param>
    /// <param name="game">Assemblies to search for code that reads the settings.</param>
    public static IEnumerable<PropertyInfo> FindUnread(IEnumerable<Type> records, IEnumerable<Assembly> game)
    {
        var methods = game.SelectMany(static part => part.GetTypes())
            .Where(static type => !typeof(JsonSerializerContext).IsAssignableFrom(Outermost(type)))
            .SelectMany(static type => type.GetMethods(AllDeclared).Cast<MethodBase>().Concat(type.GetConstructors(AllDeclared)))
            .Where(static method => method.Name is not ("PrintMembers" or "Deconstruct"));
        var calledMethods = methods.AsParallel().SelectMany(MethodCalls.FindIn).ToHashSet();

        return records.SelectMany(SettingsOf)
            .Where(setting => !calledMethods.Contains(MethodCalls.KeyOf(setting.GetMethod!)) && !IsDeconstructed(setting.DeclaringType!));

        bool IsDeconstructed(Type record) => record.GetMethod("Deconstruct") is { } method && calledMethods.Contains(MethodCalls.KeyOf(method));
    }

    /// <summary>Returns an assembly and all of the game's assemblies that it references, directly or indirectly.</summary>
    private static Assembly[] WithReferences(Assembly game)
    {
        var references = game.GetReferencedAssemblies().Where(static name => name.Name!.StartsWith("Kelthorn.", StringComparison.Ordinal));
        return [game, .. references.SelectMany(static name => WithReferences(Assembly.Load(name))).Distinct()];
    }

    /// <summary>Adds a record type, and all record types used in its properties, to <paramref name="filesByType"/>.</summary>
    /// <param name="type">Type to add. Types that aren't content records are skipped, but their type arguments are added.</param>
    /// <param name="path">Path of the settings file that uses the type.</param>
    /// <param name="filesByType">Record types found so far, each mapped to the first file that uses it.</param>
    private static void CollectRecords(Type type, string path, Dictionary<Type, string> filesByType)
    {
        foreach (var part in type.GetGenericArguments()) CollectRecords(part, path, filesByType);
        if (type.IsEnum || type.Assembly != typeof(ContentFiles).Assembly || type.IsGenericType || !filesByType.TryAdd(type, path))
            return;

        var propertyTypes = SettingsOf(type).Select(static setting => setting.PropertyType);
        var derivedTypes = type.GetCustomAttributes<JsonDerivedTypeAttribute>(inherit: false).Select(static kind => kind.DerivedType);
        foreach (var part in propertyTypes.Concat(derivedTypes)) CollectRecords(part, path, filesByType);

        // The parameters specific to each arrow type have their own record type, which no property declares.
        if (type != typeof(ArrowheadParams)) return;
        foreach (var kind in Enum.GetValues<ArrowheadType>().Select(ArrowheadParams.GetOtherType).OfType<Type>()) CollectRecords(kind, path, filesByType);
    }

    private static IEnumerable<PropertyInfo> SettingsOf(Type record) => record.GetProperties(BindingFlags.Instance | BindingFlags.Public)
        .Where(static property => property.GetIndexParameters().Length == 0 && property.SetMethod is not null)
        .Where(static property => !property.IsDefined(typeof(JsonIgnoreAttribute)));

    private static Type Outermost(Type type) => type.DeclaringType is { } outer ? Outermost(outer) : type;
}
