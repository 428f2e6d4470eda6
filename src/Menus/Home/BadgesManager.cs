using System.Collections;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// Shows and hides the notification badges on buttons and tabs, which point out new wardrobe items and affordable upgrades. Changes in
/// quick succession are combined into one update.
/// </summary>
public sealed class BadgesManager : SingleBehaviour<BadgesManager>
{
    /// <summary>Delay between the most recent change and the badge update, in seconds.</summary>
    private const float UpdateDelay = 0.5f;

    private static readonly Dictionary<BadgeType, CustomizeItemType> itemKinds = new()
    {
        [BadgeType.Customize_Flag] = CustomizeItemType.Sticker,
        [BadgeType.Customize_Helmet] = CustomizeItemType.Hat,
        [BadgeType.Customize_Glasses] = CustomizeItemType.Glasses,
        [BadgeType.Customize_Beard] = CustomizeItemType.Beard,
        [BadgeType.Customize_Bow] = CustomizeItemType.Bow,
        [BadgeType.Customize_Emoji] = CustomizeItemType.Emoji,
        [BadgeType.Customize_Phrases] = CustomizeItemType.Phrase,
    };

    private static readonly Dictionary<BadgeType, Upgrade> upgrades = Enum.GetValues<UpgradeItemType>()
        .Where(static item => item != UpgradeItemType.Arrows)
        .Select(static item => (Name: $"Upg_{item}", Upgrade: new Upgrade(item)))
        .Concat(Enum.GetValues<ArrowheadType>().Select(static arrow => (Name: $"UpgArrow_{arrow}", Upgrade: new Upgrade(UpgradeItemType.Arrows, arrow))))
        .Where(static pair => Enum.IsDefined(typeof(BadgeType), pair.Name))
        .ToDictionary(static pair => Enum.Parse<BadgeType>(pair.Name), static pair => pair.Upgrade);

    private readonly List<UIBadge> badges = [];
    private Routine? check;

    public static BadgeType GetBadgeType(CustomizeItemType kind) => itemKinds.First(pair => pair.Value == kind).Key;

    /// <summary>
    /// Returns the badge type for an upgrade. To get the badge that covers all arrows, pass an arrow upgrade whose arrow type is None.
    /// </summary>
    public static BadgeType GetBadgeType(Upgrade upgrade) =>
        upgrade is { Item: UpgradeItemType.Arrows, Arrow: ArrowheadType.None } ? BadgeType.Upg_Arrows : upgrades.First(pair => pair.Value == upgrade).Key;

    /// <summary>Whether badges of the given type should currently be visible.</summary>
    internal static bool ShouldShow(BadgeType type) => type switch
    {
        BadgeType.Customize => CustomizeScreen.Kinds.Any(HasNews),
        BadgeType.Upgrades => Upgrade.IsAnyAffordable,
        BadgeType.Upg_Arrows => Upgrade.Arrows.Any(static arrow => arrow.IsAffordable),
        _ when itemKinds.TryGetValue(type, out var kind) => HasNews(kind),
        _ => upgrades.TryGetValue(type, out var upgrade) && upgrade.IsAffordable,
    };

    public void Register(UIBadge badge)
    {
        badges.Add(badge);
        ScheduleCheck();
    }

    public void Unregister(UIBadge badge) => badges.Remove(badge);

    protected override void Construct()
    {
        Listen(() => ProfileManager.CustomizationChanged += ScheduleCheck, () => ProfileManager.CustomizationChanged -= ScheduleCheck);
        Listen(() => ProfileManager.ResourcesOrLevelsChanged += ScheduleCheck, () => ProfileManager.ResourcesOrLevelsChanged -= ScheduleCheck);
    }

    protected override void CleanUp() { }

    private static bool HasNews(CustomizeItemType kind) =>
        CustomizationItemSettings.Of(kind).GetItems().Any(static item => item.BaseState is { Unlocked: true, Seen: false });

    private void ScheduleCheck()
    {
        check?.Stop();
        check = StartRoutine(Check());
    }

    private IEnumerator Check()
    {
        yield return Wait.Seconds(UpdateDelay);
        foreach (var group in badges.GroupBy(static badge => badge.Type))
        {
            bool isOn = ShouldShow(group.Key);
            foreach (var badge in group) badge.Show(isOn);
        }
    }
}
