using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Picks the hints shown while the game loads. Every hint is shown once before any is repeated.</summary>
public static class LoadingHintPicker
{
    public const int Count = 15;

    private static readonly int[] _hintDeck = new int[Count];
    private static int _hintCursor = Count;

    public static string NextHint()
    {
        if (_hintCursor == Count) Shuffle();
        string text = Localization.Get($"lbl_hint_{_hintDeck[_hintCursor]}");
        if (++_hintCursor == Count) Shuffle();
        // The profile isn't available before the game has started.
        if (AppState.IsGameStarted) ProfileManager.PushHint(_hintCursor, _hintDeck);
        return text;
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
