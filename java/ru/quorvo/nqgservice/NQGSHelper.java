package ru.quorvo.nqgservice;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.function.Consumer;
import ru.quorvo.games.android.tillbrook.FrameLoop;
import ru.quorvo.games.desktop.DebugLog;
import ru.quorvo.games.desktop.Device;
import ru.quorvo.games.desktop.Links;

/** Game services and the store, as far as a desktop has them. */
public final class NQGSHelper {
    private static final LocalPushes pushes = new LocalPushes();
    private static final TestStore testStore = new TestStore();

    private NQGSHelper() {}

    private static native void onNqgsAdvertisingLoaded();

    private static native void onNqgsAdvertisingFinished();

    private static native void onBannetLoadComplete();

    private static native void onBannetViewComplete(int type);

    private static native void onBannetNoAd();

    private static native void onFocusChanged();

    /** An object whose list "Promos" holds the player's promo codes. */
    private static native void serverData(String json);

    /** The news. */
    private static native void promoBanners(String json);

    private static native void createPromoCodeSuccessful(String json);

    private static native void getAllPromoCodesSuccessful(String json);

    private static native void createPromoCodeFailed(String reason);

    /** "BillingNotAvailable", or a list of products. */
    private static native void productsLoadDidFinish(String result);

    private static native void onBuyFinished(boolean success, String productId);

    // --- The player and the device ---

    public static void authorizeUser(String id) {
        DebugLog.write("authorizeUser", id);
    }

    public static String getOpenUDID() {
        return Device.id();
    }

    public static String getModelName() {
        return "Linux desktop";
    }

    public static String getGoogleAccountPrimary() {
        return "";
    }

    // --- Pages outside the game, where "device.properties" names them ---

    /** The game counts on leaving for this one and coming back, even when nothing was shown. */
    public static void openFeedbackWindow() {
        Links.open(Device.remembered("feedback", ""));
        FrameLoop.postFromOtherScreen(() -> {});
    }

    public static void openFeedbackWindowWithStrings(
            String feedback, String title, String email, String body, String send, String cancel) {
        Links.open(Device.remembered("feedback", ""));
    }

    public static void rateItWithStrings(String title, String rate, String cancel, String feedback) {
        gotoRate();
    }

    public static void gotoRate() {
        Links.open(Device.remembered("rating", ""));
    }

    // --- Promo codes and news ---

    public static void createPromoCode(int level) {
        FrameLoop.post(() -> createPromoCodeFailed("no promo codes here"));
    }

    /** From the files "promo_codes.json" and "news.json" of the home folder, if any. */
    public static void deliverLocalNews() {
        deliver("promo_codes.json", NQGSHelper::serverData);
        deliver("news.json", NQGSHelper::promoBanners);
    }

    private static void deliver(String name, Consumer<String> receiver) {
        Path file = Device.home().resolve(name);
        if (!Files.exists(file)) return;
        try {
            String text = Files.readString(file);
            FrameLoop.post(() -> receiver.accept(text));
        } catch (IOException failure) {
            System.err.println("Can't read " + file + ": " + failure.getMessage());
        }
    }

    // --- Notices while the game is away ---

    /** Due in UNIX seconds. */
    public static void addLocalPush(String text, int id, int due) {
        pushes.add(text, id, due);
    }

    public static void removeLocalPush(int id) {
        pushes.remove(id);
    }

    // --- Advertising: none ---

    public static void bannetSetTitle(String title) {}

    public static void bannetLoadData(int type) {}

    public static void bannetOpen(int type) {}

    public static void bannetClose(int type) {}

    public static void bannetRelease(int type) {}

    /** Sound and music come back with the answer. */
    public static void showNqgsAd() {
        FrameLoop.post(NQGSHelper::onNqgsAdvertisingFinished);
    }

    // --- Statistics: they stay here ---

    public static void flurryEventWithParams(String name, String keys, String values) {
        DebugLog.write("event", name, keys, values);
    }

    public static void flurryEventStartWithParams(String name, String keys, String values) {
        DebugLog.write("event start", name, keys, values);
    }

    public static void addMetric(int id, int one, int zero, int value) {
        DebugLog.write("metric", id, value);
    }

    // --- The choice not to have one's data sold ---

    public static boolean shouldShowCCPAButton() {
        return false;
    }

    public static boolean getCurrentCCPAUserPrefrences() {
        return Boolean.parseBoolean(Device.remembered("ccpa", "false"));
    }

    public static void setUserChangedCCPAPrefrences(boolean choice) {
        Device.remember("ccpa", Boolean.toString(choice));
    }

    // --- Store: there is none, but for tests one whose purchases cost nothing ---

    public static boolean isGoogleBilling() {
        return true;
    }

    public static boolean isSamsungBilling() {
        return false;
    }

    /** Comes for every product before {@link #getProductInfo}, whatever the store. */
    public static void addSamsungProductPrice(String productId, double price) {
        testStore.setPrice(productId, price);
    }

    /** Takes ids joined with vertical bars. */
    public static void getProductInfo(String ids) {
        String result = testStoreIsOn() ? testStore.describe(ids) : "BillingNotAvailable";
        FrameLoop.post(() -> productsLoadDidFinish(result));
    }

    public static void buy(String productId) {
        FrameLoop.postFromOtherScreen(
            () -> onBuyFinished(testStoreIsOn() && testStore.buy(productId), productId));
    }

    private static boolean testStoreIsOn() {
        return Device.remembered("store", "").equals("test");
    }
}
