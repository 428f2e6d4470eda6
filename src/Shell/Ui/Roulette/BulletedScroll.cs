using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>A page indicator: a row of dots, one for each page, with the current page highlighted.</summary>
public sealed class BulletedScroll : UIScript
{
    private const float Step = 34, Radius = 8, ActiveRadius = 12;

    private int count, active;

    /// <summary>Number of dots. Setting it also adjusts the width of the row.</summary>
    public int Count
    {
        get => count;
        set
        {
            count = value;
            Object.Rect.SetWidth(count * Step);
        }
    }

    public static BulletedScroll Build(PageMaker make, RectTransform parent, int count)
    {
        var bullets = new BulletedScroll();
        var row = make.Paper.Paint(
            parent, "Bullets", () => (bullets.count, bullets.active), static (p, _, now) => Paint(p, now.count, now.active), "bullets", overhang: 20);
        row.Rect.SetHeight(Step);
        row.Object.Add(bullets).Count = count;
        return bullets;
    }

    public void SetActiveBullet(int index)
    {
        active = index;
        if (index < 0 || index >= count)
            GameLogger.LogError($"Failed to get ScrollBullet #{index}, childCount is {count}", LogChannel.Debug);
    }

    private static void Paint(Paper p, int count, int active)
    {
        for (int i = 0; i < count; i++)
        {
            var dot = Shape.Disc(Shape.P((i + 0.5f) * Step, Step / 2), i == active ? ActiveRadius : Radius);
            var (stripColor, faceColor) = i == active ? (Style.GoldDark, Style.Gold) : (p.World.Tone(8), p.World.Tone(5));
            CardParts.Card(p, dot, stripColor, 3, faceColor);
        }
    }
}
