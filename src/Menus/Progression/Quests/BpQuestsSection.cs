using System.Numerics;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Section of the quests page, such as the daily quests. A countdown in the header shows when new quests arrive.</summary>
internal sealed class BpQuestsSection : UIScript
{
    private const float HeaderHeight = 115, HeaderCenter = 68, HeaderInset = 8, NameSize = 40, Gap = 24, ColumnGap = 32, BottomMargin = 40;

    /// <summary>
    /// Margin around the cards, in canvas units. Without it, the scroll view would clip their shadows and the focus indicator.
    /// </summary>
    private const float Overhang = 16;

    private readonly List<BpQuestInfoSlot> cards = [];
    private readonly Func<RectTransform, BpQuestInfoSlot> createCard;
    private readonly ScrollView scroll;
    private readonly UITimerCounter time;

    private BpQuestsSection(QuestSectionType type, Func<RectTransform, BpQuestInfoSlot> createCard, ScrollView scroll, UITimerCounter time) =>
        (SectionType, this.createCard, this.scroll, this.time) = (type, createCard, scroll, time);

    public QuestSectionType SectionType { get; }

    /// <summary>Number of cards per row.</summary>
    public int Columns { get; private set; }

    /// <summary>Number of quest slots, including empty ones.</summary>
    public int Count => QuestManager.GetSlots(SectionType).Count;

    private static SectionQuestSettings GetSettings(QuestSectionType type) => SettingsProvider.GetQuestSettings().GetSectionQuestSettingsByType(type);

    /// <summary>Creates an empty section.</summary>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="parent">Parent of the section.</param>
    /// <param name="type">Kind of quests to show.</param>
    /// <param name="createCard">Creates a card with the given parent.</param>
    public static BpQuestsSection Build(PageMaker make, RectTransform parent, QuestSectionType type, Func<RectTransform, BpQuestInfoSlot> createCard)
    {
        var section = new SceneObject($"{type}", parent).Rect.Stretch();

        var header = new SceneObject("Head", section).Rect;
        (header.AnchorMin, header.AnchorMax) = (new(0, 1), Vector2.One);
        (header.OffsetMin, header.OffsetMax) = (new(HeaderInset, -HeaderHeight), new(-HeaderInset, 0));
        header.Object.Add(new HorizontalLayout { Spacing = HeaderInset * 2, Alignment = new(0, 0.5f), Padding = new(Top: 2 * HeaderCenter - HeaderHeight) });
        make.Text(header, GetSettings(type).Title, NameSize, make.World.Tone(0)).Object.Add(new LayoutElement { FlexWeight = 1, CanShrink = true });
        var time = make.Paper.IconLabel(header, Icon.Clock, "", color: make.World.Tone(2));

        var list = new SceneObject("List", section).Rect.Stretch(-Overhang, 0, -Overhang, HeaderHeight - Overhang);
        return section.Object.Add(new BpQuestsSection(type, createCard, ScrollView.Create(list), time.Object.Add<UITimerCounter>()));
    }

    /// <summary>Sets the section's position on the quests page and its number of columns.</summary>
    /// <param name="columns">Number of cards per row.</param>
    /// <param name="left">Left edge, as a fraction of the page's width.</param>
    /// <param name="right">Right edge, as a fraction of the page's width.</param>
    public void Place(int columns, float left, float right)
    {
        Columns = columns;
        (Object.Rect.AnchorMin, Object.Rect.AnchorMax) = (new(left, 0), new(right, 1));
        (Object.Rect.OffsetMin, Object.Rect.OffsetMax) = (new(left * ColumnGap, 0), new(-(1 - right) * ColumnGap, 0));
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

        while (cards.Count < slots.Length) cards.Add(Templates.Build(() => createCard(scroll.Content)));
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
        scroll.Content.SizeDelta = new(0, Overhang + rows * (BpQuestInfoSlot.Height + Gap) - Gap + BottomMargin);
    }

    private void PlaceCard(RectTransform card, int column, int row)
    {
        float width = 1f / Columns;
        float top = Overhang + row * (BpQuestInfoSlot.Height + Gap);
        (card.AnchorMin, card.AnchorMax) = (new(column * width, 1), new((column + 1) * width, 1));
        card.OffsetMin = new(Inset(column), -top - BpQuestInfoSlot.Height);
        card.OffsetMax = new(-Inset(Columns - 1 - column), -top);

        // All cards are equally wide, with a gap between them and the overhang at both ends.
        float Inset(int columnsBefore) => Overhang + (ColumnGap - 2 * Overhang) * columnsBefore * width;
    }
}
