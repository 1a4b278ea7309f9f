package app.marnu;

import android.content.Intent;
import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    /** A phone that has ended the app to save memory starts it with its old link again, which was followed long ago. */
    @Override
    protected void onCreate(Bundle savedInstanceState) {
        if (savedInstanceState != null) setIntent(new Intent(this, MainActivity.class));
        super.onCreate(savedInstanceState);
    }

    @Override
    protected void load() {
        super.load();
        bridge.setWebViewClient(new PageClient(bridge));
    }
}
