using Kelthorn.Gallery.Scenes;
using Kelthorn.Gallery.Sheets;

namespace Kelthorn.Gallery;

/// <summary>All entries in the screenshot gallery. New classes with entries must be added to this list.</summary>
internal static class Catalogue
{
    public static readonly IReadOnlyList<Entry> All =
    [
        .. PartSheets.Entries,
        .. HandSheet.Entries,
        .. ChestSheet.Entries,
        .. LanguageSheet.Entries,
        .. WisplingSheets.Entries,
        .. MoveSheet.Entries,
        .. ArcherSheet.Entries,
        .. ArrowSheet.Entries,
        .. ObstacleSheet.Entries,
        .. WorldSheets.Entries,
        .. VisitorSheet.Entries,
        .. SplashSheet.Entries,
        .. ItemSheets.Entries,
        .. WorldScenes.Entries,
        .. FallScenes.Entries,
        .. ArrowScenes.Entries,
        .. EffectScenes.Entries,
        .. BurstScenes.Entries,
        .. BonusScenes.Entries,
        .. ArcherScenes.Entries,
        .. BattleScenes.Entries,
        .. ChatScenes.Entries,
        .. StoryScenes.Entries,
        .. ObstacleScenes.Entries,
        .. CanvasScenes.Entries,
        .. PageScenes.Entries,
        .. WidgetScenes.Entries,
        .. RewardScenes.Entries,
        .. OpeningScenes.Entries,
        .. ChestScenes.Entries,
        .. ShopScenes.Entries,
        .. OfferScenes.Entries,
        .. QuiverScenes.Entries,
        .. WorkshopScenes.Entries,
        .. PassScenes.Entries,
        .. QuestScenes.Entries,
        .. LevelMapScenes.Entries,
        .. GiftScenes.Entries,
        .. MenuScenes.Entries,
        .. LessonScenes.Entries,
        .. SeasonScenes.Entries,
        .. CalendarScenes.Entries,
        .. ArenaScenes.Entries,
        .. WardrobeScenes.Entries,
        .. FlagScenes.Entries,
        .. GameScenes.Entries,
        .. VersusScenes.Entries,
        .. DeveloperScenes.Entries,
    ];
}
