using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>Draws both players' archers on the versus screen. The local player's archer is always on the left.</summary>
public sealed class VersusModels : UIScript
{
    /// <summary>Strength of the headwind that both archers face, from 0 to 1.</summary>
    private const float Wind = 0.7f;

    /// <summary>Number of different victory animations.</summary>
    private const int WinPoseCount = 10;

    private readonly Wispling[] archers = [new(Team.You), new(Team.Rival)];
    private readonly PaperWorld world;
    private readonly Sketch[] pictures;
    private bool isFrozen;

    private VersusModels(PaperWorld world, Sketch[] pictures)
    {
        (this.world, this.pictures) = (world, pictures);
        for (int i = 0; i < pictures.Length; i++)
        {
            int side = i;
            pictures[i].Drawer = (canvas, _) => Draw(canvas, side);
        }
    }

    internal static VersusModels Build(PaperWorld world, DuelFrame frame) =>
        frame.Object.Add(new VersusModels(world, [Add(frame.Left), Add(frame.Right)]));

    /// <summary>Hides the opponent's archer. Also resumes the animations after <see cref="FreezeArchers"/>.</summary>
    public void ShowOnlyPlayer()
    {
        isFrozen = false;
        pictures[1].Object.SetActive(false);
    }

    public void ShowOpponent() => PaperMotion.Fade(pictures[1].Object, show: true);

    public void SetPlayerCustomization(FullCustomization look) => SetOutfit(0, look);

    public void SetOpponentCustomization(FullCustomization look) => SetOutfit(1, look);

    /// <summary>Plays the victory or defeat animation of the local player's archer.</summary>
    public void PlayResult(bool isWon)
    {
        var motion = archers[0].Motion;
        motion.Ended += Stay;
        if (isWon) motion.Play("win", Rnd.Random(1, WinPoseCount + 1));
        else Stay(motion.Move);

        void Stay(Move _)
        {
            motion.Ended -= Stay;
            motion.Play(isWon ? "cheer" : "beaten");
        }
    }

    /// <summary>Pauses both archers' animations, so that they match the screenshot that covers the screen during loading.</summary>
    public void FreezeArchers() => isFrozen = true;

    protected override void OnFrame()
    {
        if (isFrozen) return;
        foreach (var archer in archers) archer.Step(Time.Delta, -Wind * archer.Face);
    }

    private static Sketch Add(RectTransform side)
    {
        var picture = new SceneObject("Archer", side).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Rect.Stretch();
        return picture;
    }

    private void SetOutfit(int side, FullCustomization look)
    {
        var former = archers[side];
        archers[side] = new(former.Team, look.ToOutfit());
        Bow.Prepare(archers[side].Outfit.Bow);
        archers[side].Motion.Play("hero");
    }

    private void Draw(SKCanvas canvas, int side)
    {
        using var paper = new Paper(canvas, world);
        archers[side].Draw(paper, P(side == 0 ? DuelParts.LeftX : DuelParts.RightX, DuelParts.FeetY), DuelParts.HeadHeight);
    }
}
