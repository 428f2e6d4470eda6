using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Serialization;

namespace Kelthorn.Rewards;

/// <summary>How often the player has got each item, so that the same one doesn't come again and again. Stays on the machine; no profile knows of it.</summary>
public static class RepeatDataStorage
{
    private const string Prefix = "RepeatData_";
    private const string Resources = "Project.Sys.Config.ResourceType", OldHats = "Project.ArcherStuff.OldHatType";

    private static readonly Dictionary<CustomizeItemType, string> kinds = new()
    {
        [CustomizeItemType.Bow] = "Project.Customization.BowType",
        [CustomizeItemType.Hat] = "Project.Customization.HatType",
        [CustomizeItemType.Glasses] = "Project.Customization.GlassesType",
        [CustomizeItemType.Beard] = "Project.Customization.BeardType",
        [CustomizeItemType.Emoji] = "Project.Customization.EmojiType",
        [CustomizeItemType.Phrase] = "Project.Customization.PhraseType",
        [CustomizeItemType.Sticker] = "Project.Customization.StickerType",
    };

    private static readonly Dictionary<string, Dictionary<int, int>> loaded = [];
    private static readonly HashSet<string> changed = [];
    private static Preferences? preferences;

    /// <summary>Another machine has other counters.</summary>
    private static Preferences Preferences
    {
        get
        {
            var current = Stage.Current.Platform.Preferences;
            if (preferences != current)
            {
                loaded.Clear();
                changed.Clear();
            }
            return preferences = current;
        }
    }

    /// <summary>All dust is one thing.</summary>
    public static int GetRepeatCount(CustomizeItemType kind, int itemId) =>
        kind == CustomizeItemType.Dust ? GetRepeatCount(ResourceType.Dust) : Load(kinds[kind]).GetValueOrDefault(itemId);

    public static int GetRepeatCount(ResourceType resource) => Load(Resources).GetValueOrDefault((int)resource);

    /// <summary>Stored by <see cref="Save"/>.</summary>
    public static void SetRepeatCount(CustomizeItemType kind, int itemId, int count)
    {
        if (kind == CustomizeItemType.Dust) SetRepeatCount(ResourceType.Dust, count);
        else Set(kinds[kind], itemId, count);
    }

    public static void SetRepeatCount(ResourceType resource, int count) => Set(Resources, (int)resource, count);

    /// <summary>Once for each opening, with what it brought.</summary>
    public static void Save()
    {
        var preferences = Preferences;
        if (changed.Count == 0) return;
        foreach (string name in changed) preferences.SetString(Prefix + name, Convert.ToBase64String(loaded[name].ToBytes()));
        changed.Clear();
        preferences.Flush();
    }

    /// <summary>For a new player.</summary>
    public static void ResetAll()
    {
        foreach (string name in kinds.Values.Append(Resources)) Replace(name, []);
        Save();
    }

    /// <summary>
    /// Splits the counters of the first version, which had hats, glasses and beards in one and counted stickers from 0. Once on each machine, however many
    /// old profiles are read on it.
    /// </summary>
    public static void MigrateFrom_0_to_1()
    {
        if (!Preferences.Has(Prefix + OldHats)) return;
        var counters = kinds.Keys.ToDictionary(kind => kind, _ => new Dictionary<int, int>());
        foreach (var (old, count) in Read(OldHats))
            if (Customization.OldHats.Find((OldHatType)old) is { } item) counters[item.SkinType][item.SkinNum] = count;
        foreach (var (sticker, count) in Read(kinds[CustomizeItemType.Sticker])) counters[CustomizeItemType.Sticker][sticker + 1] = count;

        foreach (var kind in new[] { CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker })
            Replace(kinds[kind], counters[kind]);
        Preferences.Delete(Prefix + OldHats);
        Save();
    }

    /// <summary>Damaged counters begin anew.</summary>
    private static Dictionary<int, int> Read(string name)
    {
        try { return Convert.FromBase64String(Preferences.GetString(Prefix + name)).FromBytes<Dictionary<int, int>>(); }
        catch (Exception error) when (error is FormatException or BadRecordException) { return []; }
    }

    private static Dictionary<int, int> Load(string name)
    {
        _ = Preferences;
        if (!loaded.TryGetValue(name, out var counters)) loaded[name] = counters = Read(name);
        return counters;
    }

    private static void Set(string name, int id, int count)
    {
        Load(name)[id] = count;
        changed.Add(name);
    }

    private static void Replace(string name, Dictionary<int, int> counters)
    {
        _ = Preferences;
        loaded[name] = counters;
        changed.Add(name);
    }
}
