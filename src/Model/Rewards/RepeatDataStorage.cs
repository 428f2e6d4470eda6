using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Serialization;

namespace Kelthorn.Rewards;

/// <summary>
/// Stores the repeat counters, which make it less likely that chests and gifts contain the same items again and again. A counter advances
/// each time its item is drawn, and returns to 0 after several repeats. The counters are saved on this machine rather than in the profile.
/// </summary>
public static class RepeatDataStorage
{
    private const string Prefix = "RepeatData_";
    private const string ResourceCounterName = "Project.Sys.Config.ResourceType", OldHatCounterName = "Project.ArcherStuff.OldHatType";

    /// <summary>Storage names of the counters for each item type. Never change them, because saved counters would be lost.</summary>
    private static readonly Dictionary<CustomizeItemType, string> counterNames = new()
    {
        [CustomizeItemType.Bow] = "Project.Customization.BowType",
        [CustomizeItemType.Hat] = "Project.Customization.HatType",
        [CustomizeItemType.Glasses] = "Project.Customization.GlassesType",
        [CustomizeItemType.Beard] = "Project.Customization.BeardType",
        [CustomizeItemType.Emoji] = "Project.Customization.EmojiType",
        [CustomizeItemType.Phrase] = "Project.Customization.PhraseType",
        [CustomizeItemType.Sticker] = "Project.Customization.StickerType",
    };

    private static readonly Dictionary<string, Dictionary<int, int>> cachedCounters = [];
    private static readonly HashSet<string> unsavedNames = [];
    private static Preferences? preferences;

    /// <summary>
    /// Preferences of the current platform. Reading this property discards the cached counters if the platform has changed.
    /// </summary>
    private static Preferences Preferences
    {
        get
        {
            var current = Stage.Current.Platform.Preferences;
            if (preferences != current)
            {
                cachedCounters.Clear();
                unsavedNames.Clear();
            }
            return preferences = current;
        }
    }

    /// <summary>Returns an item's repeat counter. All amounts of dust share one counter.</summary>
    public static int GetRepeatCount(CustomizeItemType kind, int itemId) =>
        kind == CustomizeItemType.Dust ? GetRepeatCount(ResourceType.Dust) : Load(counterNames[kind]).GetValueOrDefault(itemId);

    public static int GetRepeatCount(ResourceType resource) => Load(ResourceCounterName).GetValueOrDefault((int)resource);

    /// <summary>Sets an item's repeat counter. The change isn't saved until <see cref="Save"/> is called.</summary>
    public static void SetRepeatCount(CustomizeItemType kind, int itemId, int count)
    {
        if (kind == CustomizeItemType.Dust) SetRepeatCount(ResourceType.Dust, count);
        else Set(counterNames[kind], itemId, count);
    }

    public static void SetRepeatCount(ResourceType resource, int count) => Set(ResourceCounterName, (int)resource, count);

    /// <summary>Saves all changed counters. Called whenever rewards are granted.</summary>
    public static void Save()
    {
        var preferences = Preferences;
        if (unsavedNames.Count == 0) return;
        foreach (string name in unsavedNames)
            preferences.SetString(Prefix + name, Convert.ToBase64String(cachedCounters[name].ToBytes()));
        unsavedNames.Clear();
        preferences.Flush();
    }

    /// <summary>Resets all counters for a new player.</summary>
    public static void ResetAll()
    {
        foreach (string name in counterNames.Values.Append(ResourceCounterName)) Replace(name, []);
        Save();
    }

    /// <summary>
    /// Converts the counters from the first version of the game, which counted hats, glasses and beards together and numbered stickers from
    /// 0. Runs only once per machine, even if several old profiles are migrated.
    /// </summary>
    public static void MigrateFrom_0_to_1()
    {
        if (!Preferences.Has(Prefix + OldHatCounterName)) return;

        var counters = counterNames.Keys.ToDictionary(kind => kind, _ => new Dictionary<int, int>());
        foreach (var (old, count) in Read(OldHatCounterName))
            if (Customization.OldHats.Find((OldHatType)old) is { } item) counters[item.SkinType][item.SkinNum] = count;
        foreach (var (sticker, count) in Read(counterNames[CustomizeItemType.Sticker]))
            counters[CustomizeItemType.Sticker][sticker + 1] = count;

        foreach (var kind in new[] { CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker })
            Replace(counterNames[kind], counters[kind]);
        Preferences.Delete(Prefix + OldHatCounterName);
        Save();
    }

    /// <summary>Reads counters from the preferences. Returns an empty dictionary if the data is missing or corrupt.</summary>
    private static Dictionary<int, int> Read(string name)
    {
        try { return Convert.FromBase64String(Preferences.GetString(Prefix + name)).FromBytes<Dictionary<int, int>>(); }
        catch (Exception error) when (error is FormatException or BadRecordException) { return []; }
    }

    private static Dictionary<int, int> Load(string name)
    {
        _ = Preferences;                                    // discards the cached counters if the platform has changed
        if (!cachedCounters.TryGetValue(name, out var counters)) cachedCounters[name] = counters = Read(name);
        return counters;
    }

    private static void Set(string name, int id, int count)
    {
        Load(name)[id] = count;
        unsavedNames.Add(name);
    }

    private static void Replace(string name, Dictionary<int, int> counters)
    {
        _ = Preferences;                                    // discards the cached counters if the platform has changed
        cachedCounters[name] = counters;
        unsavedNames.Add(name);
    }
}
