using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Artwork for the current season in the purchase popup, created from a template named in the season's settings. The default template shows
/// an archer wearing the season's items.
/// </summary>
public sealed class BpPurchaseVisual : Script
{
    private const string DefaultTemplate = "BattlePass/Purchase";
    private const float HeadSize = 118;

    /// <summary>Distance from the bottom edge of the picture to the archer's feet, in canvas units.</summary>
    private const float FeetHeight = 70;

    /// <summary>Distance from the top edge to the centre of the light behind the archer, as a fraction of the picture's height.</summary>
    private const float LightY = 0.44f;

    /// <summary>Radius of the innermost ring of light, as a fraction of the picture's width.</summary>
    private const float LightRadius = 0.4f;

    private DateTime shownSeasonStart;

    public static void Register() => Templates.Register(DefaultTemplate, static parent => Build((RectTransform)parent!));

    public void Show(BpSeasonSettings season)
    {
        if (shownSeasonStart == season.StartDate) return;
        shownSeasonStart = season.StartDate;
        foreach (var former in Transform.Children.ToArray()) former.Object.DestroyNow();
        Templates.Create(season.PurchaseVisualObject, Transform);
    }

    private static SceneObject Build(RectTransform parent)
    {
        var outfit = BattlePassManager.CurrentSeasonSettings is { } season ? CreateOutfit(season) : new Outfit();
        Wispling? archer = null;
        var picture = new PageMaker(PaperWorld.Camp).Paper.Paint(parent, "Archer", (p, s) =>
        {
            Halo.Draw(p, Shape.Box(0, 0, s.X, s.Y, 16), Shape.P(s.X / 2, s.Y * LightY), s.X * LightRadius, 3);
            archer ??= Wispling.Still("hero", Team.You, outfit);
            archer.Draw(p, Shape.P(s.X / 2 - 20, s.Y - FeetHeight), HeadSize);
        }, ("season outfit", outfit), overhang: 0);
        picture.Rect.Stretch();
        return picture.Object;
    }

    /// <summary>Creates an outfit from the season's best items: the last one of each kind in the season's settings.</summary>
    private static Outfit CreateOutfit(BpSeasonSettings season) => Outfit.Of([.. season.CustomizationSets
        .SelectMany(static set => set.CustomizationItems).Reverse().Select(static item => item.ToRewardData()).OfType<CustomizeRewardData>()
        .Select(static item => Items.All.GetValueOrDefault(item.Data.Name)).OfType<Item>()]);
}
