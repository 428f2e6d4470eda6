using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>What a season's pass is about. Its settings name the template; the usual one is an archer in all that the season has to wear.</summary>
public sealed class BpPurchaseVisual : Script
{
    private const string DefaultSprite = "BattlePass/Purchase";
    private const float HeadSize = 118, Foot = 70, Lamp = 0.44f, LampSize = 0.4f;

    private DateTime shown;

    public static void Register() => Templates.Register(DefaultSprite, static parent => Build((RectTransform)parent!));

    public void Show(BpSeasonSettings season)
    {
        if (shown == season.StartDate) return;
        shown = season.StartDate;
        foreach (var former in Transform.Children.ToArray()) former.Object.DestroyNow();
        Templates.Create(season.PurchaseVisualObject, Transform);
    }

    private static SceneObject Build(RectTransform parent)
    {
        var outfit = BattlePassManager.CurrentSeasonSettings is { } season ? OutfitOf(season) : new Outfit();
        Wispling? archer = null;
        var picture = new PageMaker(PaperWorld.Camp).Paper.Paint(parent, "Archer", (p, s) =>
        {
            Halo.Draw(p, Shape.Box(0, 0, s.X, s.Y, 16), Shape.P(s.X / 2, s.Y * Lamp), s.X * LampSize, 3);
            archer ??= Wispling.Still("hero", Team.You, outfit);
            archer.Draw(p, Shape.P(s.X / 2 - 20, s.Y - Foot), HeadSize);
        }, ("season outfit", outfit), overhang: 0);
        picture.Rect.Stretch();
        return picture.Object;
    }

    /// <summary>One thing of each kind: the last is the greatest.</summary>
    private static Outfit OutfitOf(BpSeasonSettings season) => Outfit.Of([.. season.CustomizationSets
        .SelectMany(static set => set.CustomizationItems).Reverse().Select(static item => item.ToRewardData()).OfType<CustomizeRewardData>()
        .Select(static item => Items.All.GetValueOrDefault(item.Data.Name)).OfType<Item>()]);
}
