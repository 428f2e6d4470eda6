using System.Collections;
using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>
/// Slot machine animation for the opponent search. Random character portraits scroll past on a flag until the reel stops at the opponent's
/// portrait. The flag has no team colour yet.
/// </summary>
internal sealed class SearchReel : UIScript
{
    private const float SlotWidth = 280;
    private const float SlotHeight = 500;
    private const float SlotTop = 222;

    /// <summary>Vertical distance between the centres of neighbouring portraits on the reel, in canvas units.</summary>
    private const float HeadSpacing = 230;

    private const float HeadSize = 126;

    /// <summary>Scrolling speed, in portraits per second.</summary>
    private const float Speed = 1 / 0.08f;

    /// <summary>How long the reel takes to slow to a stop, in seconds.</summary>
    private const float StopTime = 0.9f;

    /// <summary>Number of portraits that scroll past while the reel slows to a stop.</summary>
    private const int StopHeads = 6;

    /// <summary>Number of different random portraits on the reel.</summary>
    private const int OutfitCount = 12;

    private readonly PaperWorld world;
    private readonly Label timeLabel;
    private readonly Sketch heads;
    private Outfit[] randomOutfits = [];

    /// <summary>The opponent's outfit, or null during the search.</summary>
    private Outfit? opponentOutfit;

    /// <summary>Scroll position, measured in portraits. The integer part is the index of the portrait in the reel's window.</summary>
    private float scrollPosition;

    /// <summary>Time since the search started, in seconds.</summary>
    private float searchSeconds;

    /// <summary>Index of the opponent's portrait among all portraits that scroll past. The reel stops there.</summary>
    private int opponentIndex;

    private SearchReel(PaperWorld world, Label timeLabel, Sketch heads) => (this.world, this.timeLabel, this.heads) = (world, timeLabel, heads);

    public static SearchReel Build(PageMaker make, RectTransform side)
    {
        var world = make.World;
        var cloth = make.Paper.Paint(side, "Cloth", static (p, _) =>
        {
            p.Canvas.Translate(DuelParts.FlagWidth / 2 - DuelParts.RightX, 0);
            DuelParts.Cloth(p, DuelParts.RightX, p.World.Tone(6.2f), p.World.Tone(6.5f));
            p.Grain();
        }, "search cloth", overhang: 100);
        cloth.Rect.Place(DuelParts.RightX - DuelParts.FlagWidth / 2, 0, DuelParts.FlagWidth, DuelParts.FeetY + 40);
        make.Text(cloth.Rect, "lbl_searching", 66, world.Tone(0), SKTextAlign.Center).Rect.Place(24, 26, DuelParts.FlagWidth - 48, 84);
        var timeLabel = make.Paper.Text(cloth.Rect, "", 28, world.Tone(1), align: SKTextAlign.Center);
        timeLabel.Rect.Place(0, 124, DuelParts.FlagWidth, 40);

        var slot = make.Paper.Paint(cloth.Rect, "Slot", static (p, size) => p.Fill(p.World.Tone(0), GetSlotShape(size)), "search slot", overhang: 0);
        slot.Rect.Place((DuelParts.FlagWidth - SlotWidth) / 2, SlotTop, SlotWidth, SlotHeight);
        var heads = new SceneObject("Heads", slot.Rect).Add(new Sketch { Drawer = static (_, _) => { } });
        heads.Rect.Stretch();
        make.Paper.Paint(slot.Rect, "Edge", DrawEdge, "search edge", overhang: 30).Rect.Stretch();

        var reel = cloth.Object.Add(new SearchReel(world, timeLabel, heads));
        heads.Drawer = reel.DrawHeads;
        return reel;
    }

    /// <summary>Shows the reel and starts a new search.</summary>
    public void Begin()
    {
        StopAllRoutines();
        opponentOutfit = null;
        searchSeconds = 0;
        heads.Object.SetActive(true);

        var headItems = Items.All.Values.Where(static item => item.Kind is ItemKind.Head or ItemKind.Glasses or ItemKind.Beard).ToArray();
        randomOutfits = [.. headItems.TakeRandom(OutfitCount).Select(static item => Outfit.Of(item))];

        // Computing a head's outlines can take a tenth of a second, so other threads do this before the head becomes visible.
        foreach (var outfit in randomOutfits)
            Task.Run(() => Paper.Render(world, p => outfit.Draw(p, default, HeadSize, -1, 0.3f), 1, 1).Dispose());

        Object.SetActive(true);
    }

    /// <summary>Slows the reel down until it stops at the opponent's portrait.</summary>
    public IEnumerator StopAt(Outfit opponent)
    {
        opponentOutfit = opponent;
        opponentIndex = (int)scrollPosition + StopHeads;
        float from = scrollPosition;
        for (float elapsed = 0; elapsed < StopTime; elapsed += Time.Delta)
        {
            scrollPosition = from + (opponentIndex - from) * Engine.Ease.Out(elapsed / StopTime);
            yield return null;
        }
        scrollPosition = opponentIndex;
    }

    /// <summary>Removes all portraits from the reel. Call this when the opponent's archer appears in front of it.</summary>
    public void Empty() => PaperMotion.Fade(heads.Object, show: false);

    protected override void OnFrame()
    {
        if (opponentOutfit is not null) return;
        scrollPosition += Speed * Time.Delta;
        searchSeconds += Time.Delta;
        timeLabel.Text = $"{(int)searchSeconds / 60}:{(int)searchSeconds % 60:00}";
    }

    private static SKPath GetSlotShape(Vector2 size) => Box(0, 0, size.X, size.Y, 40);

    private static void DrawEdge(Paper p, Vector2 size)
    {
        p.HoleShadow(8, GetSlotShape(size));
        foreach (int side in new[] { -1, 1 })
        {
            var at = P(size.X / 2, size.Y / 2);
            p.Fill(p.World.Tone(3.4f), Poly(
                4, at + P(side * (size.X / 2 - 26), 0), at + P(side * (size.X / 2 + 22), -30), at + P(side * (size.X / 2 + 22), 30)));
        }
    }

    private void DrawHeads(SKCanvas canvas, Vector2 size)
    {
        using var p = new Paper(canvas, world);
        canvas.ClipPath(GetSlotShape(size), antialias: true);
        int first = (int)scrollPosition;
        for (int i = first - 1; i <= first + 2; i++)
            OutfitAt(i).Draw(p, P(size.X / 2, size.Y / 2 + (i - scrollPosition) * HeadSpacing + 26), HeadSize, -1, 0.3f);
    }

    private Outfit OutfitAt(int i) =>
        opponentOutfit is not null && i == opponentIndex
            ? opponentOutfit
            : randomOutfits[(i + randomOutfits.Length) % randomOutfits.Length];
}
