using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>All quests of the player, in three columns. A group that has none left isn't shown; adverts only while there are some.</summary>
public sealed class BpQuestsMap : UIScript
{
    private const int MaxColumns = 3;
    private const float TextSize = 40, TextSide = 300;

    private readonly IReadOnlyList<BpQuestsSection> sections;
    private readonly Label allDone;

    private BpQuestsMap(IReadOnlyList<BpQuestsSection> sections, Label allDone) => (this.sections, this.allDone) = (sections, allDone);

    /// <summary>An advert has brought experience: from where in the world, and how much.</summary>
    public event Action<Vector3, int>? ExperienceWon;

    /// <param name="place">From the lower edge of the page's header to the foot of the window.</param>
    public static BpQuestsMap Build(PageMaker make, RectTransform place)
    {
        var map = new SceneObject("Quests", place).Rect.Stretch(Style.Side, 0, Style.Side);
        BpQuestsMap built = null!;
        BpQuestsSection[] sections =
        [
            BpQuestsSection.Build(make, map, QuestSectionType.Daily, card => BpQuestInfoSlotStandart.Build(make, card)),
            BpQuestsSection.Build(make, map, QuestSectionType.Season, card => BpQuestInfoSlotStandart.Build(make, card)),
            BpQuestsSection.Build(make, map, QuestSectionType.Sponsor, card => BpQuestInfoSlotAds.Build(make, card, (from, amount) => built.ExperienceWon?.Invoke(from, amount))),
        ];
        var allDone = make.Text(map, "lbl_quests_alldone", TextSize, make.World.Tone(0), SKTextAlign.Center);
        allDone.Wraps = true;
        allDone.Rect.Stretch(TextSide, 0, TextSide);
        return built = map.Object.Add(new BpQuestsMap(sections, allDone));
    }

    /// <summary>Shows the sections that have something, in their order. What is left of the width goes to the largest.</summary>
    public void RebuildAll()
    {
        BpQuestsSection[] shown = [.. sections.Where(static section => BattlePassManager.IsSeasonActive && section.Count > 0 && (section.SectionType != QuestSectionType.Sponsor || WatchRewardedVideoBlock.IsOffered))];
        foreach (var section in sections) section.Object.SetActive(shown.Contains(section));
        allDone.Object.SetActive(shown.Length == 0);
        int spare = MaxColumns - shown.Length, from = 0;
        var largest = shown.MaxBy(static section => section.Count);
        foreach (var section in shown)
        {
            int columns = section == largest ? 1 + spare : 1;
            section.Place(columns, from / (float)MaxColumns, (from + columns) / (float)MaxColumns);
            section.Refresh();
            from += columns;
        }
    }

    protected override void OnEnabled()
    {
        QuestManager.SectionReset += Refresh;
        BattlePassProfile.BattlePassPurchased += Refresh;
        BattlePassManager.SeasonStarted += RebuildAll;
        BattlePassManager.SeasonEnded += RebuildAll;
        RebuildAll();
    }

    protected override void OnDisabled()
    {
        QuestManager.SectionReset -= Refresh;
        BattlePassProfile.BattlePassPurchased -= Refresh;
        BattlePassManager.SeasonStarted -= RebuildAll;
        BattlePassManager.SeasonEnded -= RebuildAll;
    }

    private void Refresh(QuestSectionType section) => RebuildAll();

    private void Refresh(bool isPremium, bool hadBasic) => RebuildAll();
}
