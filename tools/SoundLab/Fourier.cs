using System.Numerics;

namespace Kelthorn.Tools.SoundLab;

internal static class Fourier
{
    /// <summary>Calculates the spectrum of a sound, in place. The number of samples must be a power of two.</summary>
    public static void Transform(Complex[] x)
    {
        // Swap samples whose indices are each other's bits in reverse order. The steps below rely on this order.
        for (int i = 1, j = 0; i < x.Length; i++)
        {
            int bit = x.Length >> 1;
            for (; (j & bit) != 0; bit >>= 1) j ^= bit;
            j ^= bit;
            if (i < j) (x[i], x[j]) = (x[j], x[i]);
        }

        for (int size = 2; size <= x.Length; size <<= 1)
        {
            var turn = Complex.FromPolarCoordinates(1, -Math.Tau / size);
            for (int start = 0; start < x.Length; start += size) Join(x.AsSpan(start, size), turn);
        }
    }

    /// <summary>Combines two spectra of equal length, one in each half, into one of twice the length.</summary>
    private static void Join(Span<Complex> x, Complex turn)
    {
        int half = x.Length / 2;
        Complex w = 1;
        for (int k = 0; k < half; k++, w *= turn)
        {
            var (a, b) = (x[k], x[k + half] * w);
            x[k] = a + b;
            x[k + half] = a - b;
        }
    }
}
