using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.App;

/// <summary>Hints to read while the game loads. None comes twice before all have come.</summary>
public static class LoadingHintPicker
{
    public const int Count = 15;

    /// <summary>The pages and templates that hints speak of. As long as the game has none such, they are passed over.</summary>
    private static readonly Dictionary<int, string> subjects = new()
    {
        [2] = "Prefabs/Obstacles/Pelican", [9] = "ChestsScreen", [10] = "Prefabs/Obstacles/Bonuses/BonusBox", [11] = "GiftOpenPopup", [13] = "UpgradeScreen", [14] = "UpgradeScreen",
    };

    private static readonly int[] _hintDeck = new int[Count];
    private static int _hintCursor = Count;

    /// <summary>That have something to speak of.</summary>
    internal static int UsableCount => Enumerable.Range(1, Count).Count(IsUsable);

    public static string NextHint()
    {
        if (_hintCursor == Count) Shuffle();
        while (!IsUsable(_hintDeck[_hintCursor])) Advance();
        string text = Localization.Get($"lbl_hint_{_hintDeck[_hintCursor]}");
        Advance();
        if (AppState.IsGameStarted) ProfileManager.PushHint(_hintCursor, _hintDeck);    // until then the player's profile isn't there
        return text;
    }

    private static bool IsUsable(int hint) => !subjects.TryGetValue(hint, out string? subject) || UiController.Knows(subject) || Templates.Exists(subject);

    private static void Advance()
    {
        if (++_hintCursor == Count) Shuffle();
    }

    private static void Shuffle()
    {
        for (int i = 0; i < Count; i++) _hintDeck[i] = i + 1;
        for (int i = 0; i < 2 * Count; i++)
        {
            int a = Rnd.Random(0, Count), b = Rnd.Random(0, Count, except: a);
            (_hintDeck[a], _hintDeck[b]) = (_hintDeck[b], _hintDeck[a]);
        }
        _hintCursor = 0;
    }
}
