/*
 * Builds one line with a heading and an entry for each rarity above normal, then reuses these
 * entries for every chest. Init switches entries on or off and fills in their amounts.
 */
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>List of the rare, epic and legendary cards that a chest is guaranteed to contain. Hidden if there are none.</summary>
internal sealed class ChestRarityCardsInfoUIPanel : UIScript
{
    private const float TextSize = 23;

    private readonly IReadOnlyList<(RarityType Rarity, SceneObject Place, Label Amount)> rarityLines;

    private ChestRarityCardsInfoUIPanel(IReadOnlyList<(RarityType, SceneObject, Label)> rarityLines) => this.rarityLines = rarityLines;

    public static ChestRarityCardsInfoUIPanel Build(PageMaker make, RectTransform parent)
    {
        var line = new SceneObject("Sure", parent).Rect;
        line.Object.Add(new HorizontalLayout { Spacing = 16, Alignment = new(0, 0.5f) });
        make.Text(line, "lbl_gift_cards", TextSize).Object.Add(new LayoutElement { CanShrink = true });
        return line.Object.Add(new ChestRarityCardsInfoUIPanel([.. new[] { RarityType.Rare, RarityType.Epic, RarityType.Legendary }.Select(Add)]));

        (RarityType, SceneObject, Label) Add(RarityType rarity)
        {
            var place = new SceneObject($"{rarity}", line);
            place.Add(new HorizontalLayout { Spacing = 8, Alignment = new(0, 0.5f) });
            make.Paper.Dots(place.Rect, (int)rarity, 7);
            make.Text(place.Rect, $"lbl_{rarity}", TextSize);
            var amount = make.Paper.Text(place.Rect, "", TextSize);
            amount.Wraps = false;
            return (rarity, place, amount);
        }
    }

    public void Init(ChestType type)
    {
        // Without settings for this type, the line keeps its previous contents and visibility.
        if (SettingsProvider.GetChestSettings(type) is not { } chest) return;
        bool hasAny = false;
        foreach (var (rarity, place, amount) in rarityLines)
        {
            int guaranteed = chest.RaritySetting[rarity].GuaranteedRarityCard;
            place.SetActive(guaranteed > 0);
            // A single card needs no number: 0 hides the entry, 1 shows just dots and name, and 3
            // adds "×3".
            amount.Text = guaranteed > 1 ? $"×{NumberFormatHelper.Format(guaranteed)}" : "";
            hasAny |= guaranteed > 0;
        }
        // Hides the heading too, and shows it again for a later chest with guarantees.
        // ChestInfoPopup reads this state right after Init to decide how far down its text starts.
        Object.SetActive(hasAny);
    }
}
