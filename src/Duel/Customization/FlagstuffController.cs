using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>The flag beside an archer, with his picture on it.</summary>
public sealed class FlagstuffController : PaperDrawable
{
    /// <summary>Without wind the cloth still hangs to one side.</summary>
    private const float MinWind = 0.12f;

    private const float CalmWaves = 2, WindWaves = 7;          // radians a second
    private const float WindRate = 2.5f;

    private Team team = Team.You;
    private SKImage? picture;
    private float wind = MinWind, waves;

    /// <summary>Tall hats stand before it.</summary>
    private FlagstuffController() => SortingOrder = -1;

    public static FlagstuffController Create(Archer archer)
    {
        var flag = new SceneObject("Flag").Add(new FlagstuffController());
        flag.BindToArcher(archer);
        return flag;
    }

    public void BindToArcher(Archer archer)
    {
        (team, picture) = (archer.Team, FlagPicture.IsBlank(archer.FlagTexture) ? null : archer.FlagTexture);
        if (LevelController.Exists) Transform.Position = LevelController.I.GetFlagPosition(archer.Location);
        wind = archer.Side == Side.Left ? MinWind : -MinWind;
    }

    /// <summary>A picture that nobody should see is gone.</summary>
    public void ResetToBlank() => picture = null;

    protected override void OnFrame()
    {
        wind += (PlayTerms.Breeze - wind) * (1 - MathF.Exp(-WindRate * Time.Delta));
        waves += (CalmWaves + WindWaves * MathF.Abs(wind)) * Time.Delta;
    }

    protected override void Draw(Paper paper) => Flag.Draw(paper, default, team, MathF.CopySign(MathF.Max(MathF.Abs(wind), MinWind), wind), waves, picture);
}
