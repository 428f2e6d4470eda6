using System.Numerics;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Section of the quests page, such as the daily quests. The header shows when new quests arrive.</summary>
internal sealed class BpQuestsSection : UIScript
{
    private const float HeadHeight = 115, HeadMiddle = 68, HeadSide = 8, NameSize = 40, Gap = 24, ColumnGap = 32, Foot = 40;

    /// <summary>
    /// Margin around the cards, in canvas units. Without it, the scroll view would cut off their shadows and the focus mark.
    /// </summary>
    private const float Overhang = 16;

    private readonly List<BpQuestInfoSlot> cards = [];
    private readonly Func<RectTransform, BpQuestInfoSlot> build;
    private readonly ScrollView scroll;
    private readonly UITimerCounter time;

    private BpQuestsSection(QuestSectionType type, Func<RectTransform, BpQuestInfoSlot> build, ScrollView scroll, UITimerCounter time) =>
        (SectionType, this.build, this.scroll, this.time) = (type, build, scroll, time);

    public QuestSectionType SectionType { get; }

    /// <summary>Number of cards in a row.</summary>
    public int Columns { get; private set; }

    public int Count => QuestManager.GetSlots(SectionType).Count;

    private static SectionQuestSettings SettingsOf(QuestSectionType type) => SettingsProvider.GetQuestSettings().GetSectionQuestSettingsByType(type);

    /// <summary>Creates the section, without cards.</summary>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="map">Parent of the section.</param>
    /// <param name="type">Kind of quests to show.</param>
    /// <param name="build">Creates a card with the given parent.</param>
    public static BpQuestsSection Build(PageMaker make, RectTransform map, QuestSectionType type, Func<RectTransform, BpQuestInfoSlot> build)
    {
        var section = new SceneObject($"{type}", map).Rect.Stretch();

        var head = new SceneObject("Head", section).Rect;
        (head.AnchorMin, head.AnchorMax) = (new(0, 1), Vector2.One);
        (head.OffsetMin, head.OffsetMax) = (new(HeadSide, -HeadHeight), new(-HeadSide, 0));
        head.Object.Add(new HorizontalLayout { Spacing = HeadSide * 2, Alignment = new(0, 0.5f), Padding = new(Top: 2 * HeadMiddle - HeadHeight) });
        make.Text(head, SettingsOf(type).Title, NameSize, make.World.Tone(0)).Object.Add(new LayoutElement { Flexible = 1, Yields = true });
        var time = make.Paper.Tagged(head, Icon.Clock, "", color: make.World.Tone(2));

        var list = new SceneObject("List", section).Rect.Stretch(-Overhang, 0, -Overhang, HeadHeight - Overhang);
        return section.Object.Add(new BpQuestsSection(type, build, ScrollView.Create(list), time.Object.Add<UITimerCounter>()));
    }

    /// <summary>Sets the section's position on the quests page and its number of columns.</summary>
    /// <param name="columns">Number of cards in a row.</param>
    /// <param name="from">Left edge, as a fraction of the page's width.</param>
    /// <param name="to">Right edge, as a fraction of the page's width.</param>
    public void Place(int columns, float from, float to)
    {
        Columns = columns;
        (Object.Rect.AnchorMin, Object.Rect.AnchorMax) = (new(from, 0), new(to, 1));
        (Object.Rect.OffsetMin, Object.Rect.OffsetMax) = (new(from * ColumnGap, 0), new(-(1 - to) * ColumnGap, 0));
    }

    /// <summary>
    /// Shows the player's current quests: first the free ones, then those of the battle pass, both sorted by difficulty. Empty slots come
    /// last.
    /// </summary>
    public void Refresh()
    {
        bool isEnding = QuestManager.IsSeasonEnding(SectionType);
        time.Transform.Parent!.Object.SetActive(!isEnding);
        if (!isEnding) time.StartTimer(QuestManager.GetTimeLeftToReset(SectionType));

        QuestSlotData[] slots =
        [
            .. QuestManager.GetSlots(SectionType)
                .OrderBy(static slot => slot.isEmptySlot)
                .ThenBy(static slot => !slot.isFreeSlot)
                .ThenBy(static slot => slot.questDifficulty),
        ];

        while (cards.Count < slots.Length) cards.Add(Templates.Build(() => build(scroll.Content)));
        while (cards.Count > slots.Length)
        {
            cards[^1].Object.Destroy();
            cards.RemoveAt(cards.Count - 1);
        }
        for (int i = 0; i < slots.Length; i++)
        {
            PlaceCard(cards[i].Object.Rect, i % Columns, i / Columns);
            cards[i].Init(slots[i], SectionType);
        }

        int rows = (slots.Length + Columns - 1) / Columns;
        scroll.Content.SizeDelta = new(0, Overhang + rows * (BpQuestInfoSlot.Height + Gap) - Gap + Foot);
    }

    private void PlaceCard(RectTransform card, int column, int row)
    {
        float width = 1f / Columns;
        float top = Overhang + row * (BpQuestInfoSlot.Height + Gap);
        (card.AnchorMin, card.AnchorMax) = (new(column * width, 1), new((column + 1) * width, 1));
        card.OffsetMin = new(Inset(column), -top - BpQuestInfoSlot.Height);
        card.OffsetMax = new(-Inset(Columns - 1 - column), -top);

        // All cards are equally wide, with a gap between them and the overhang at both ends.
        float Inset(int before) => Overhang + (ColumnGap - 2 * Overhang) * before * width;
    }
}
