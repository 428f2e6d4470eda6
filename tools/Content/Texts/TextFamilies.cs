using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Tools.Content.Texts;

/// <summary>
/// Text keys that the game builds from the names of enumeration values. If a new value has no text, the check reports the key as missing.
/// Add new families of keys here.
/// </summary>
internal static class TextFamilies
{
    public static IEnumerable<string> Keys =>
    [
        .. Of("arrow_{0}", ArrowheadType.None),
        .. Of("{0}_descr", ArrowheadType.None),
        .. Enum.GetValues<CustomizeItemType>().Except([CustomizeItemType.Dust])
            .SelectMany(static kind => Of($"lbl_{{0}}_{kind}", RarityType.Any, RarityType.NoType, RarityType.LastElement)),
        .. Of("lbl_{0}_Arrow", RarityType.Any, RarityType.NoType, RarityType.LastElement),
        .. Of("lbl_{0}", RarityType.Any, RarityType.NoType, RarityType.LastElement),
        .. Of<UpgradeItemType>("lbl_{0}"),
        .. Of<StatsUpgradeType>("stat_{0}"),
        .. Of<ResourceType>("resName_{0}"),
        .. Of<CustomizeItemType>("lbl_kind_{0}"),
        .. Of<World>("mapName_{0}"),
        .. Of("lbl_language_{0}", LangType.None),
        .. Of<TooltipCondition>("lbl_tooltip_{0}"),
    ];

    /// <summary>Returns a key for each value of an enumeration.</summary>
    /// <param name="key">Format of the keys. {0} stands for the name of the value.</param>
    /// <param name="without">Values that have no text.</param>
    private static IEnumerable<string> Of<T>(string key, params T[] without) where T : struct, Enum =>
        Enum.GetValues<T>().Except(without).Select(name => string.Format(key, name));
}
