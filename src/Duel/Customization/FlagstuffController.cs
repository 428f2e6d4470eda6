using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>Flag next to an archer, showing the player's sticker design.</summary>
public sealed class FlagstuffController : PaperDrawable
{
    /// <summary>Minimum wind used for the flag, as a fraction of the strongest wind. Keeps it flying to one side in calm air.</summary>
    private const float MinWind = 0.12f;

    /// <summary>Wave speed of the cloth without wind, in radians per second.</summary>
    private const float CalmWaveSpeed = 2;

    /// <summary>Additional wave speed in the strongest wind, in radians per second.</summary>
    private const float WindWaveSpeed = 7;

    /// <summary>How quickly the flag responds to wind changes, per second. Higher values respond faster.</summary>
    private const float WindRate = 2.5f;

    /// <summary>How long the cloth takes to swing to the other side of the pole, in seconds.</summary>
    private const float SwingTime = 0.4f;

    private Team team = Team.You;
    private SKImage? picture;
    private float wind = MinWind;

    /// <summary>Side to which the cloth flies: -1 is left and 1 is right. In between, the cloth is swinging round the pole.</summary>
    private float side = 1;

    /// <summary>Phase of the waves in the cloth, in radians.</summary>
    private float wavePhase;

    private FlagstuffController() => SortingOrder = -1;     // behind tall hats

    public static FlagstuffController Create(Archer archer)
    {
        var flag = new SceneObject("Flag").Add(new FlagstuffController());
        flag.BindToArcher(archer);
        return flag;
    }

    public void BindToArcher(Archer archer)
    {
        team = archer.Team;
        picture = FlagPicture.IsBlank(archer.FlagTexture) ? null : archer.FlagTexture;
        if (LevelController.Exists) Transform.Position = LevelController.I.GetFlagPosition(archer.Location);
        side = archer.Side == Side.Left ? 1 : -1;
        wind = side * MinWind;
    }

    /// <summary>Removes the opponent's sticker design from the flag after the player has reported it.</summary>
    public void ResetToBlank() => picture = null;

    protected override void OnFrame()
    {
        wind += (PlayTerms.NormalizedWind - wind) * (1 - MathF.Exp(-WindRate * Time.Delta));
        side = Math.Clamp(side + MathF.Sign(wind) * 2 / SwingTime * Time.Delta, -1, 1);
        wavePhase += (CalmWaveSpeed + WindWaveSpeed * MathF.Abs(wind)) * Time.Delta;
    }

    protected override void Draw(Paper paper)
    {
        float clothWind = MathF.CopySign(MathF.Max(MathF.Abs(wind), MinWind), side);
        Flag.Draw(paper, default, team, clothWind, wavePhase, picture, width: MathF.Sin(MathF.Abs(side) * MathF.PI / 2));
    }
}
