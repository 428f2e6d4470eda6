using System.Numerics;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>One group of quests below its name and the time at which it begins anew.</summary>
internal sealed class BpQuestsSection : UIScript
{
    private const float HeadHeight = 115, HeadMiddle = 68, HeadSide = 8, NameSize = 40, Gap = 24, ColumnGap = 32, Foot = 40;

    /// <summary>Room for the mark of keys and the shadows of cards, which the list would cut off.</summary>
    private const float Overhang = 16;

    private readonly List<BpQuestInfoSlot> cards = [];
    private readonly Func<RectTransform, BpQuestInfoSlot> build;
    private readonly ScrollView scroll;
    private readonly UITimerCounter time;

    private BpQuestsSection(QuestSectionType type, Func<RectTransform, BpQuestInfoSlot> build, ScrollView scroll, UITimerCounter time) =>
        (SectionType, this.build, this.scroll, this.time) = (type, build, scroll, time);

    public QuestSectionType SectionType { get; }

    /// <summary>Side by side in it.</summary>
    public int Columns { get; private set; }

    public int Count => QuestManager.GetSlots(SectionType).Count;

    private static SectionQuestSettings SettingsOf(QuestSectionType type) => SettingsProvider.GetQuestSettings().GetSectionQuestSettingsByType(type);

    /// <param name="build">Makes one card.</param>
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

    /// <summary>Between two edges of the map, which are parts of its width.</summary>
    public void Place(int columns, float from, float to)
    {
        Columns = columns;
        (Object.Rect.AnchorMin, Object.Rect.AnchorMax) = (new(from, 0), new(to, 1));
        (Object.Rect.OffsetMin, Object.Rect.OffsetMax) = (new(from * ColumnGap, 0), new(-(1 - to) * ColumnGap, 0));
    }

    /// <summary>The player's quests as they are now: first those that he can do, the easiest on top.</summary>
    public void Refresh()
    {
        bool isEnding = QuestManager.IsSeasonEnding(SectionType);
        time.Transform.Parent!.Object.SetActive(!isEnding);
        if (!isEnding) time.StartTimer(QuestManager.GetTimeLeftToReset(SectionType));
        QuestSlotData[] slots = [.. QuestManager.GetSlots(SectionType).OrderBy(static slot => slot.isEmptySlot).ThenBy(static slot => !slot.isFreeSlot).ThenBy(static slot => slot.questDifficulty)];
        while (cards.Count < slots.Length) cards.Add(Templates.Build(() => build(scroll.Content)));
        for (; cards.Count > slots.Length; cards.RemoveAt(cards.Count - 1)) cards[^1].Object.Destroy();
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
        float top = Overhang + row * (BpQuestInfoSlot.Height + Gap), width = 1f / Columns;
        (card.AnchorMin, card.AnchorMax) = (new(column * width, 1), new((column + 1) * width, 1));
        card.OffsetMin = new(Inset(column), -top - BpQuestInfoSlot.Height);
        card.OffsetMax = new(-Inset(Columns - 1 - column), -top);

        // All are equally wide, with a gap between them and the overhang at both ends.
        float Inset(int before) => Overhang + (ColumnGap - 2 * Overhang) * before * width;
    }
}
