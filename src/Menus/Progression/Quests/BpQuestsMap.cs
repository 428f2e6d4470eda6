using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>
/// List of all the player's quests, in up to three columns. Hides sections without quests, and also the advert section if adverts aren't
/// available.
/// </summary>
public sealed class BpQuestsMap : UIScript
{
    private const int MaxColumns = 3;
    private const float TextSize = 40, TextInset = 300;

    private readonly IReadOnlyList<BpQuestsSection> sections;
    private readonly Label allDone;

    private BpQuestsMap(IReadOnlyList<BpQuestsSection> sections, Label allDone) => (this.sections, this.allDone) = (sections, allDone);

    /// <summary>
    /// Raised when the player earns experience by watching an advert. The arguments are the start position for the animation, in canvas
    /// world space, and the amount.
    /// </summary>
    public event Action<Vector3, int>? ExperienceEarned;

    /// <summary>Creates the quest list, which fills its parent except for the side margins.</summary>
    public static BpQuestsMap Build(PageMaker make, RectTransform parent)
    {
        var map = new SceneObject("Quests", parent).Rect.Stretch(Style.SideMargin, 0, Style.SideMargin);
        BpQuestsMap built = null!;
        BpQuestsSection[] sections =
        [
            BpQuestsSection.Build(make, map, QuestSectionType.Daily, card => BpQuestInfoSlotStandart.Build(make, card)),
            BpQuestsSection.Build(make, map, QuestSectionType.Season, card => BpQuestInfoSlotStandart.Build(make, card)),
            BpQuestsSection.Build(make, map, QuestSectionType.Sponsor, card => BpQuestInfoSlotAds.Build(
                make, card, (from, amount) => built.ExperienceEarned?.Invoke(from, amount))),
        ];

        var allDone = make.Text(map, "lbl_quests_alldone", TextSize, make.World.Tone(0), SKTextAlign.Center);
        allDone.Wraps = true;
        allDone.Rect.Stretch(TextInset, 0, TextInset);
        return built = map.Object.Add(new BpQuestsMap(sections, allDone));
    }

    /// <summary>Updates all sections. The section with the most quests takes over the columns of hidden sections.</summary>
    public void RebuildAll()
    {
        BpQuestsSection[] visibleSections = [.. sections.Where(IsShown)];
        foreach (var section in sections) section.Object.SetActive(visibleSections.Contains(section));
        allDone.Object.SetActive(visibleSections.Length == 0);

        int spareColumns = MaxColumns - visibleSections.Length;
        int from = 0;
        var largest = visibleSections.MaxBy(static section => section.Count);
        foreach (var section in visibleSections)
        {
            int columns = section == largest ? 1 + spareColumns : 1;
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

    private static bool IsShown(BpQuestsSection section)
    {
        if (!BattlePassManager.IsSeasonActive || section.Count == 0) return false;
        return section.SectionType != QuestSectionType.Sponsor || WatchRewardedVideoBlock.IsOffered;
    }

    private void Refresh(QuestSectionType section) => RebuildAll();

    private void Refresh(bool isPremium, bool hadBasic) => RebuildAll();
}
