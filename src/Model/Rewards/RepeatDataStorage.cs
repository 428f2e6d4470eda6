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

    private static Preferences Preferences => Stage.Current.Platform.Preferences;

    /// <summary>For a new player.</summary>
    public static void ResetAll()
    {
        foreach (var (kind, name) in kinds)
            if (kind is not (CustomizeItemType.Emoji or CustomizeItemType.Phrase)) Write(name, []);
        Write(Resources, []);
        Preferences.Flush();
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
            Write(kinds[kind], counters[kind]);
        Preferences.Delete(Prefix + OldHats);
        Preferences.Flush();
    }

    /// <summary>Damaged counters begin anew.</summary>
    private static Dictionary<int, int> Read(string name)
    {
        try { return Convert.FromBase64String(Preferences.GetString(Prefix + name)).FromBytes<Dictionary<int, int>>(); }
        catch (Exception error) when (error is FormatException or BadRecordException) { return []; }
    }

    private static void Write(string name, Dictionary<int, int> counters) => Preferences.SetString(Prefix + name, Convert.ToBase64String(counters.ToBytes()));
}
