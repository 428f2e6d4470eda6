using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>The player's archer, who walks from level to level on the level map.</summary>
public sealed class LevelWalker : UIScript
{
    /// <summary>Names of the animations that <see cref="Play"/> accepts.</summary>
    public const string Walk = "walk", Cheer = "cheer", Rest = "hero";

    private const float HeadHeight = 78, Width = 300, Height = 320;

    private readonly Sketch picture;
    private Wispling archer = new(Team.You);

    private LevelWalker(Sketch picture)
    {
        this.picture = picture;
        picture.Drawer = Draw;
        LevelPosition = 1;
    }

    /// <summary>Position on the level map's road, in levels. 2.5 is halfway between levels 2 and 3.</summary>
    public float LevelPosition
    {
        get;
        set
        {
            field = value;
            var road = LevelLand.GetLevelPosition(value);
            picture.Rect.Place(road.X - Width / 2, road.Y - Height, Width, Height);
        }
    }

    /// <summary>World whose colours the archer is drawn in.</summary>
    public PaperWorld World { get; set; } = PaperWorld.Camp;

    public static LevelWalker Build(RectTransform parent)
    {
        var picture = new SceneObject("Archer", parent).Add(new Sketch { Drawer = static (_, _) => { } });
        return picture.Object.Add(new LevelWalker(picture));
    }

    /// <summary>Updates the archer's clothes and bow from the profile, and plays <see cref="Rest"/>.</summary>
    public void UpdateOutfit()
    {
        archer = new(Team.You, ProfileManager.Profile.CustomizationProfile.currentCustomization.ToOutfit());
        Bow.Prepare(archer.Outfit.Bow);
        archer.Motion.Ended += OnMoveEnded;
        Play(Rest);
    }

    /// <summary>
    /// Plays one of the animations <see cref="Walk"/>, <see cref="Cheer"/> and <see cref="Rest"/>. Walking loops until another animation is
    /// played.
    /// </summary>
    public void Play(string move) => archer.Motion.Play(move);

    protected override void OnFrame() => archer.Step(Time.Delta, Camp.GetWind(Time.WrappedNow));

    private void OnMoveEnded(Move move)
    {
        if (move.Kind == Walk) Play(Walk);
    }

    private void Draw(SKCanvas canvas, System.Numerics.Vector2 size)
    {
        using var p = new Paper(canvas, World);
        archer.Draw(p, P(size.X / 2, size.Y + 4), HeadHeight);
    }
}
