using System.Numerics;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Keeps its rectangle to the part of the screen that nothing covers.</summary>
public class SafeArea : UIScript
{
    private Vector2 screen;
    private Area safe;

    /// <summary>Off: it takes the whole screen from left to right.</summary>
    public bool ConformX { get; init; } = true;

    /// <summary>Off: it takes the whole screen from top to bottom.</summary>
    public bool ConformY { get; init; } = true;

    protected CommonSafeAreaConfigs Configs { get; } = SettingsProvider.GetCommonSafeAreaConfigs();

    /// <summary>In pixels, y up.</summary>
    public static Area GetSafeArea() => Stage.Current.Screen.SafeArea;

    protected override void OnCreated() => Check();

    protected override void OnFrame() => Check();

    protected virtual void Apply(Area safe, Vector2 screen)
    {
        var low = Vector2.Clamp(new Vector2(safe.Left, safe.Bottom) - new Vector2(Configs.Margin), default, screen) / screen;
        var high = Vector2.Clamp(new Vector2(safe.Right, safe.Top) + new Vector2(Configs.Margin), default, screen) / screen;
        if (Configs.IsSymmetrical) (low.X, high.X) = (MathF.Max(low.X, 1 - high.X), MathF.Min(high.X, 1 - low.X));
        if (!ConformX) (low.X, high.X) = (0, 1);
        if (!ConformY) (low.Y, high.Y) = (0, 1);
        (Object.Rect.AnchorMin, Object.Rect.AnchorMax) = (low, high);
        if (Configs.Logging)
        {
            GameLogger.Log(
                $"New safe area applied to {Name}: x={safe.Left}, y={safe.Bottom}, w={safe.Width}, h={safe.Height} on full extents w={screen.X}, h={screen.Y}",
                LogChannel.Debug);
        }
    }

    private void Check()
    {
        if (PropertySetUtility.Set(ref screen, Stage.Screen.Size) | PropertySetUtility.Set(ref safe, GetSafeArea())) Apply(safe, screen);
    }
}
