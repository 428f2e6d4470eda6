using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Picks the hints shown while the game loads. Every hint is shown once before any is repeated, except after <see cref="RepeatHint"/>.
/// </summary>
public static class LoadingHintPicker
{
    public const int Count = 15;

    private static readonly int[] _hintDeck = new int[Count];
    private static int _hintCursor = Count;
    private static string _lastHint = "";
    private static bool _repeatsHint;

    public static string NextHint()
    {
        if (_repeatsHint)
        {
            _repeatsHint = false;
            return _lastHint;
        }

        if (_hintCursor == Count) Shuffle();
        _lastHint = Localization.Get($"lbl_hint_{_hintDeck[_hintCursor]}");
        if (++_hintCursor == Count) Shuffle();
        // The profile isn't available before the game has started.
        if (AppState.IsGameStarted) ProfileManager.PushHint(_hintCursor, _hintDeck);
        return _lastHint;
    }

    /// <summary>
    /// Makes the next call to <see cref="NextHint"/> return the same hint again. Call this if the player may not have had time to read it.
    /// </summary>
    public static void RepeatHint() => _repeatsHint = true;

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
