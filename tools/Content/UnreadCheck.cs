using System.Reflection;
using System.Text.Json.Serialization;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Developer;

namespace Kelthorn.Tools.Content;

/// <summary>Settings that nothing in the game reads: whoever turns them would see nothing happen.</summary>
public sealed class UnreadCheck(string content) : ICheck
{
    private const BindingFlags All = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    public string Name => "unread settings";

    public IEnumerable<Problem> Problems()
    {
        var places = new Dictionary<Type, string>();
        foreach (string file in new[] { "Settings", "Config" }.SelectMany(folder => Directory.GetFiles(Path.Combine(content, folder), "*.json", SearchOption.AllDirectories)).Order(StringComparer.Ordinal))
        {
            string place = Path.GetRelativePath(content, file).Replace('\\', '/');
            if (ContentFiles.TypeOf(place[..^".json".Length]) is { } type) Collect(type, $"content/{place}", places);
        }
        return Find(places.Keys, PartsOf(typeof(DeveloperApplication).Assembly)).Select(setting => new Problem(places[setting.ReflectedType!], $"nothing reads {setting.ReflectedType!.Name}.{setting.Name}: give it an effect, or take it out"));
    }

    /// <summary>Settings of these records that no code reads. Printing whole records is no reading.</summary>
    public static IEnumerable<PropertyInfo> Find(IEnumerable<Type> records, IEnumerable<Assembly> game)
    {
        var read = game.SelectMany(static part => part.GetTypes()).Where(static type => !typeof(JsonSerializerContext).IsAssignableFrom(Outermost(type)))
            .SelectMany(static type => type.GetMethods(All).Cast<MethodBase>().Concat(type.GetConstructors(All))).Where(static method => method.Name is not ("PrintMembers" or "Deconstruct"))
            .AsParallel().SelectMany(Calls.In).ToHashSet();
        return records.SelectMany(SettingsOf).Where(setting => !read.Contains(Calls.KeyOf(setting.GetMethod!)) && !IsTakenApart(setting.DeclaringType!));

        bool IsTakenApart(Type record) => record.GetMethod("Deconstruct") is { } method && read.Contains(Calls.KeyOf(method));
    }

    private static Assembly[] PartsOf(Assembly game) =>
        [game, .. game.GetReferencedAssemblies().Where(static name => name.Name!.StartsWith("Kelthorn.", StringComparison.Ordinal)).SelectMany(static name => PartsOf(Assembly.Load(name))).Distinct()];

    private static void Collect(Type type, string place, Dictionary<Type, string> places)
    {
        foreach (var part in type.GetGenericArguments()) Collect(part, place, places);
        if (type.IsEnum || type.Assembly != typeof(ContentFiles).Assembly || type.IsGenericType || !places.TryAdd(type, place)) return;
        foreach (var part in SettingsOf(type).Select(static setting => setting.PropertyType).Concat(type.GetCustomAttributes<JsonDerivedTypeAttribute>(inherit: false).Select(static kind => kind.DerivedType))) Collect(part, place, places);
        if (type != typeof(ArrowheadParams)) return;
        foreach (var kind in Enum.GetValues<ArrowheadType>().Select(ArrowheadParams.KindOf).OfType<Type>()) Collect(kind, place, places);
    }

    private static IEnumerable<PropertyInfo> SettingsOf(Type record) => record.GetProperties(BindingFlags.Instance | BindingFlags.Public)
        .Where(static property => property.GetIndexParameters().Length == 0 && property.SetMethod is not null && !property.IsDefined(typeof(JsonIgnoreAttribute)));

    private static Type Outermost(Type type) => type.DeclaringType is { } outer ? Outermost(outer) : type;
}
